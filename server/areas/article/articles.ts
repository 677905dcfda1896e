/** The articles that the shop's editors have written, the newest first. */
import type { Article, ArticleSummary } from '@/types/article'
import { morning } from '../../desk/clock'
import { remember } from '../../desk/memory'
import { storyHtml } from '../../desk/story'

interface Writing {
  title: string
  category?: string
  /** Name of a picture; without one the shop's general picture serves. */
  cover?: string
  /** The article shows neither its date nor its counts. */
  bare?: boolean
  story: string[]
}

const at = (name: string) => `upload/article/${name}.jpg`

const prices = `<table border="1"><tr><th>段位</th><th>平日每小时</th><th>周末每小时</th><th>适合谁</th></tr>
<tr><td>黄金</td><td>¥ 28</td><td>¥ 32</td><td>刚上手，想听讲解</td></tr><tr><td>星耀</td><td>¥ 48</td><td>¥ 58</td><td>卡在晋级赛</td></tr>
<tr><td>巅峰</td><td>¥ 88</td><td>¥ 108</td><td>要复盘，也要赢</td></tr></table>`

const writings: Writing[] = [
  {
    title: '第一次找游伴？从选人到开局，这一篇就够了', category: '新手入门', cover: 'team-headset',
    story: [
      '第一次点开游伴列表，几十张头像、几十段语音，难免眼花。其实只要想清楚三件事：<strong>你想赢，还是想聊</strong>；你几点有空；你愿意花多少。',
      '# 先听声音，再看段位', '列表里每位游伴都有一段语音介绍。先听十秒，合不合拍基本就有数了。段位只说明他打得怎么样，不说明你们聊不聊得来。', at('headset-talk-750x420'),
      '# 价格怎么看', '价格按半小时算，平日和周末不同。下面是常见的价位：', prices, '超出这个范围的，不妨先私聊问一句他包含哪些服务，比如复盘、录屏或带队语音。',
      '# 下单之后', '<ol><li>付款后，系统会通知游伴接单，通常不超过五分钟。</li><li>接单后在聊天里交换游戏昵称，不要交换其他联系方式。</li><li>打完记得点“确认完成”，再留下一句评价。</li></ol>',
      at('night-lake-750x500'), '<blockquote>小提醒：任何让你到平台外付款的人，都请直接举报。</blockquote>',
      '还是拿不定主意？去<a href="/pages_tool/goods/coupon">领券中心</a>拿一张新人券，先试半小时。',
    ],
  },
  {
    title: '《峰境传说》新赛季改了什么：五个变化，三套阵容', category: '攻略', cover: 'figurine-knight', story: [
      '新赛季把守山人的回血砍了两成，野区却多了一条近路。简单说：<strong>拖后期不再稳赢，抱团推进更划算</strong>。', at('mountain-season-750x420'),
      '# 推荐阵容', '<ul><li>推进流：守山人、鼓手、双射手</li><li>偷家流：影狐、信使，其余三人守中路</li><li>稳妥流：三前排加一个治疗</li></ul>', '卡段位的话，直接找一位擅长辅助的游伴，提升最快。',
    ],
  },
  { title: '开黑房间的八条默契', category: '游伴故事', cover: 'open-mic', story: ['不抢麦，不甩锅，不在别人操作时大喊“快跑”。', '输了说“再来”，赢了说“你真棒”。剩下六条，等你和队友自己写。', at('friends-evening-750x420')] },
  { title: '无线耳机还是有线耳机？听脚步声的人这样选', category: '装备', cover: 'headset-black', story: ['延迟低于 30 毫秒，人耳就分不出来了。2.4G 无线已经做得到，蓝牙还差一点。', at('headset-desk-750x420'), '预算三百以内，优先看佩戴重量，其次才是音质。'] },
  { title: '游伴陆星河：从网吧收银到护航总榜第三', category: '游伴故事', cover: 'escort-luxinghe', story: ['“第一单我紧张到手心出汗，对方却说声音好听，又续了两小时。”', '如今陆星河几乎每晚都在线，新人第一次进站，从买票教起。'] },
  { title: '机械键盘轴体图鉴：茶轴、红轴和青轴到底差在哪', category: '装备', cover: 'keyboard-mint', story: ['青轴有声，红轴顺滑，茶轴居中。半夜打字，请一定选静音红轴，为了你的室友。', at('keyboard-switch-750x420')] },
  { title: '周末开黑节回顾', cover: 'gamepad-party', story: ['两天，三千一百场，最长的一队连续打了九个小时。谢谢每一位按时吃饭的玩家。', at('party-night-750x420')] },
  { title: '打工人的开黑作息表：怎样在不影响第二天上班的前提下，和朋友打完一整个通宵又不挨骂', category: '生活方式与健康作息', cover: 'candle', story: ['答案是：不能。请早点睡。'] },
  { title: '门店包厢开放预约', category: '门店', story: ['西湖店新增四间双人包厢，提前一天预约即可。'] },
  { title: '如何分辨假客服', category: '安全', cover: 'shield-phone', story: ['客服不会向你索要验证码、支付密码，也不会让你共享屏幕。'] },
  { title: '新手机也能打高帧率：五个设置', category: '攻略', cover: 'phone-stand', story: ['关掉后台刷新，打开性能模式，取下厚手机壳，调低阴影，最后再插上散热背夹。'] },
  { title: '明前龙井配什么游戏', category: '生活方式与健康作息', cover: 'tea-green', bare: true, story: ['配牌桌之夜。慢慢喝，慢慢想。'] },
]

const readers = remember((): Record<number, number> => ({}))

const timeOf = (id: number) => morning((writings.length - id) * 3 + 1)

/** Newer articles have higher ids. */
const articles = writings.map((writing, index) => ({ id: writings.length - index, writing }))

export const summaries = () => articles.map(({ id, writing: { title, category = '', cover } }): ArticleSummary => ({
  article_id: id, article_title: title, cover_img: cover ? at(cover) : '', category_name: category, create_time: timeOf(id),
}))

export function read(article_id: number): Article {
  const { title, story, bare } = articles.find(({ id }) => id === article_id)!.writing
  readers[article_id] = (readers[article_id] ?? 0) + 1
  const isShown = bare ? 0 : 1
  return {
    article_title: title, article_content: storyHtml(...story), create_time: timeOf(article_id), is_show_release_time: isShown,
    is_show_read_num: isShown, read_num: readers[article_id], initial_read_num: 180 * article_id,
    is_show_dianzan_num: isShown, dianzan_num: 0, initial_dianzan_num: 12 * article_id,
  }
}
