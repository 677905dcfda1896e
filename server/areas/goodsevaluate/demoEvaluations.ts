/** Evaluations from before the shop opened. */
import { now } from '../../desk/clock'
import { allMembers } from '../member/members'
import { anonymous, escortRows, type Row } from './escortEvaluations'
import type { GoodsEvaluation } from './evaluations'

const pictures = (...names: string[]) => ({ images: names.map(name => `upload/goods/${name}.jpg`).join() })

const rows: Row[] = [
  [101, 6, '晚风吹过夏', 5, '脚步声比以前的耳机清楚太多了，戴眼镜也不夹。连着打了三个晚上才充一次电。', pictures('headset-black-600x600', 'headset-black-600x800', 'headset-white-800x600')],
  [101, 30, '2046', 5, '室友说终于听不到我吵了。', anonymous],
  [101, 75, '糖炒栗子', 4, '音质没话说，就是夏天戴久了有点热，希望出一个布艺的耳罩。发货很快，第二天就到了，包装也很结实，里面还送了收纳袋和一张手写的小卡片。'],
  [101, 240, '云上旅人', 2, '左耳偶尔有电流声，已联系客服换货。', { ...anonymous, explain_first: '给您添麻烦了，新的耳机已经寄出，快递费由我们承担。' }],
  [102, 12, '阿肆同学', 5, '静音红轴真的安静，半夜写作业也不怕。', { ...pictures('keyboard-pink-800x600'), again_content: '用了两周，空格键也没有松。', again_is_audit: 1 }],
  [102, 98, '今天也要早睡', 5, '颜色比图片还好看！'],
  [103, 3, '半糖去冰', 5, '给女朋友买的，她现在抱着熊不理我了。', pictures('plush-bear-600x600')],
  [103, 51, '南巷有猫', 5, '毛很软，没有味道，洗过一次也没变形。'],
  [104, 20, '橘子汽水', 5, '每天一包刚刚好，蓝莓干好吃。'],
  [104, 44, '不吃香菜', 3, '坚果新鲜，但是核桃有点少。'],
  [106, 14, '凌晨两点半', 5, '鼠标和键盘都放得下，甩枪不会滑出去。', pictures('mousepad-600x600')],
  [106, 130, '2046', 4, '刚拆开有点卷边，压一晚就平了。'],
  [107, 33, '阿肆同学', 5, '摇杆很准，开车不跑偏。'],
  [108, 160, '拾光者', 5, '地铁上终于不用刷短视频了。', pictures('handheld-800x600', 'handheld-white-800x600')],
  [110, 18, '半糖去冰', 5, '放在键盘后面看攻略刚好，吸得很牢。'],
  [110, 210, '拾光者', 4, '厚手机壳要先取下来。'],
  [121, 5, '凌晨两点半', 5, '牛腩真的有好几块，排队等复活的时候泡上刚好。'],
  [121, 62, '糖炒栗子', 5, '汤很浓，囤了一箱。'],
  [122, 41, '云上旅人', 5, '不甜，青柠味很清爽。'],
  [133, 11, '橘子汽水', 5, '第二盒就开出隐藏款！', pictures('blindbox-600x600')],
  [133, 88, '不吃香菜', 4, '做工不错，就是抽到两个一样的。'],
  [141, 27, '山野来信', 5, '180 / 70 kg 穿 L 刚好，厚实，不起球。', pictures('hoodie-black-600x800')],
  [161, 2, '南巷有猫', 5, '付完款马上就有卡密，比在游戏里充便宜一点。'],
  [161, 29, '今天也要早睡', 5, '秒到账。'],
  [151, 9, '青柠不酸', 5, '刻了我们五个人的队名，一人一只！', pictures('mug-600x600', 'mug-white-600x600')],
]

export const demoEvaluations = (): GoodsEvaluation[] => [...rows, ...escortRows].map(([goods_id, hoursAgo, buyer, scores, content, more]) => ({
  goods_id, member_id: allMembers().find(({ nickname }) => nickname === buyer)!.member_id,
  create_time: now() - hoursAgo * 3600 - hoursAgo * 1009 % 3600, scores, content, images: '', is_anonymous: 0, ...more,
}))
