/** The services that escorts offer when the shop opens. */
import { days, now } from '../../desk/clock'
import { demoMembers } from '../member/demoMembers'
import { newSkill, type Goods, type Listing } from './listing'

/** Yuan for half an hour of the plain and of the sweet kind. */
type Row = [
  escort: string, categories: number[], plain: number, sweet: number, rank: string, hours: string, content: string, more?: Partial<Listing>,
]

const rows = (): Row[] => [
  ['沈知意', [3, 301, 30102], 24, 32, '星耀二', '全天，晚上最稳', '声音甜，不压力队友。辅助和中路都能打，输了先复盘再安慰。', { label_name: '金牌', for_members: true, sale_num: 186 }],
  ['苏念', [3, 301, 30103], 38, 48, '峰顶 1200 分', '全天', '前职业青训，主玩打野。开局告诉你去哪，残局告诉你别动。', { label_name: '高段位', market: 58, sale_num: 243 }],
  ['阿野带飞', [3, 301, 30103], 35, 45, '峰顶 900 分', '全天，夜里常在', '打野位，稳，话不多。你负责开心，我负责赢。', { sale_num: 121 }],
  ['林晚照', [3, 301, 30102], 26, 34, '星耀一', '全天', '性格慢热但很会夸人，全程开麦，不催不骂。', { for_members: true, sale_num: 97 }],
  ['陆星河', [3, 301, 30103], 32, 40, '王者 35 星', '全天，夜里常在', '上单专精。一小时两局，不卡结算，不接电话。', { sale_num: 160 }],
  ['江晚舟', [3, 301, 30101], 18, 26, '钻石三', '全天，周末更闲', '陪新手从青铜到黄金，死了也不会被说。', { discount: { percent: 80, until: now() + days(3) }, sale_num: 58 }],
  ['许愿池', [3, 301, 30102], 25, 33, '星耀三', '全天可约', '许一个上分的愿望，我来想办法。', { sale_num: 74 }],
  ['顾南枝', [3, 301, 30102], 28, 36, '星耀一', '全天，越晚越精神', '夜猫子专属，声音偏低，适合安静打完三局就睡。', { sale_num: 88 }],
  ['程野', [3, 301, 30103], 42, 52, '峰顶 1500 分', '需提前预约', '只打排位。可以带复盘，打完发你三条建议。', { label_name: '可复盘', sale_num: 301 }],
  ['白露', [3, 301, 30101], 16, 24, '钻石一', '全天', '辅助永远在你身后，治疗和彩虹屁都管够。', { sale_num: 45 }],
  ['温以宁', [3, 301, 30102], 27, 35, '星耀二', '全天，提前说一声', '慢慢来，比较快。', { sale_num: 66 }],
  ['裴时安', [3, 301, 30103], 36, 46, '王者 50 星', '全天', '射手位。你来保护我，或者我来保护你，都行。', { sale_num: 132 }],
  ['阮软', [3, 301, 30101], 17, 25, '铂金二', '全天，周末更闲', '段位不高，胜在不急。适合一起从零开始。', { sale_num: 31 }],
  ['楚云深', [3, 301, 30102], 29, 37, '星耀一', '全天可约', '全位置补位，你玩什么我配什么。', { sale_num: 79 }],
  ['唐果', [3, 302], 20, 30, '钻石二', '全天', '娱乐局气氛组！会唱歌，会讲冷笑话，偶尔也会玩游戏。', { label_name: '声优', market: 35, sale_num: 264 }],
  ['沐晴', [3, 302], 19, 29, '铂金一', '全天可约', '下班路上随便聊聊，回家开一局。', { for_members: true, sale_num: 112 }],
  ['叶知秋', [3, 302], 22, 32, '星耀三', '全天，晚上最稳', '安静型陪伴，不尬聊。想说话我就听，不想说话就打游戏。', { sale_num: 93 }],
  ['乔一', [3, 302], 18, 28, '黄金一', '全天，午休也在', '午休一小时也能玩，准点下线不拖延。', { sale_num: 40 }],
  ['安可', [3, 302], 21, 31, '钻石三', '全天', '再来一局！这句话我一天要说二十遍。', { sale_num: 156 }],
  ['黎夏', [3, 302], 23, 33, '星耀二', '全天，周末更闲', '有猫，会叫。介意请备注。', { sale_num: 85 }],
  ['桃子汽水', [3, 302], 20, 30, '铂金三', '全天，夜里常在', '汽水是橘子味的，我是桃子味的。', { sale_num: 119 }],
  ['秦朗', [3, 303], 40, 50, '峰顶 1100 分', '全天，提前说一声', '一对一教打野：路线、节奏、抓人时机。每次只讲一件事，保证学得会。', { label_name: '教学', sale_num: 72 }],
  ['宋予', [3, 303], 34, 44, '王者 20 星', '全天，提前说一声', '中路法师三小时入门，带你看懂小地图。', { sale_num: 51 }],
  ['夏栀', [3, 303], 30, 40, '星耀一', '全天，周末更闲', '教辅助视野和保护站位，讲得慢，问几遍都可以。', { sale_num: 38 }],
  ['柯南风', [3, 303], 33, 43, '王者 12 星', '全天', '录屏分析，指出三个最该改的地方。', { sale_num: 47 }],
  ['沈知意', [72, 7203], 28, 36, '护航 120 次', '全天，夜里常在', '熟悉北站台路线，不丢一件物资。', { sale_num: 64 }],
  ['阿野带飞', [72, 7201], 30, 38, '护航 300 次', '全天，夜里常在', '满包撤离率九成。路上听指挥，出站随便聊。', { label_name: '金牌', sale_num: 210 }],
  ['程野', [72, 7201], 45, 55, '护航 800 次', '需提前预约', '高级图专线，撤不出来不收费。', { sale_num: 276 }],
  ['陆星河', [72, 7202], 22, 30, '护航 90 次', '全天', '新人第一次进站，从买票教起。', { sale_num: 83 }],
  ['顾南枝', [72, 7203], 26, 34, '护航 150 次', '全天，越晚越精神', '末班车搭子，陪你收工。', { sale_num: 59 }],
  ['秦朗', [5, 501], 32, 42, '熔炉组 前一百', '全天，晚上最稳', '双排近战流，我开盾你输出。', { sale_num: 44 }],
  ['宋予', [5, 502], 28, 38, '机师五级', '全天，周末更闲', '按你的手感配一套机甲，配完陪练两局。', { sale_num: 27 }],
  ['温以宁', [8, 801], 24, 34, '舰长', '全天可约', '第三星区图鉴还差七颗，一起去找。', { sale_num: 36 }],
  ['裴时安', [8, 802], 30, 40, '舰队长', '全天，周末更闲', '四人副本缺你一个。', { sale_num: 52 }],
  ['安可', [13, 1302], 20, 30, '滨海赛区 第 32 名', '全天', '接力赛你跑直道，弯道交给我。', { sale_num: 61 }],
  ['叶知秋', [15, 1501], 18, 28, '雅座常客', '全天，晚上最稳', '牌品好，不催牌，输了请喝茶。', { sale_num: 90 }],
  ['陆星河', [14, 1401], 26, 36, '十年老车手', '全天，夜里常在', '键盘党，弯道不减速。带你认全隐藏近道。', { sale_num: 48 }],
]

export function demoSkills(): Goods[] {
  const members = demoMembers()
  return rows().map(([escort, categories, plain, sweet, rank, hours, content, { market = 0, ...more } = {}], index) => {
    const at = members.findIndex(({ nickname }) => nickname === escort)
    const portrait = members[at]!.headimg!
    const goods = newSkill({
      goods_id: 301 + index, category_id: categories[0]!, dailian_id: 1001 + at, goods_name: escort,
      plain: plain * 100, sweet: sweet * 100, market: market * 100, ...more,
    })
    const slug = portrait.split('/').at(-1)!.replace('.jpg', '')
    return {
      ...goods, content, images: [portrait, `upload/portrait/${slug}.jpg`, `upload/game/${scenes[categories[0]!]}-${slug}.jpg`],
      skill: { categories, rank, hours, voice: `upload/voice/${slug}.wav` },
    }
  })
}

/** The scene on the pictures of each game. */
const scenes: Record<number, string> = { 72: 'night-city', 3: 'mountain-legend', 5: 'mech-arena', 8: 'galaxy-orbit', 13: 'drift-racing', 14: 'drift-wheels', 15: 'cards-night' }
