/** Activities that sell blind boxes, and the prizes that may be in them. */
import { days, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { nameOf, wareById } from '../goods/catalogue'
import { stockOf } from '../goods/selling'

export interface Activity {
  blindbox_id: number
  name: string
  category_id: number
  /** A path; empty for none. */
  image: string
  /** Cents. `newcomers` is what a member's first box costs; 0 if it costs as much as the others. */
  price: number
  newcomers: number
  boxes: number
  /** SKUs. */
  prizes: number[]
  /** Seconds. */
  start_time: number
  end_time: number
  closed: boolean
  takesBalance: boolean
  remark: string
}

export const categories = [
  { category_id: 1, category_name: '潮玩周边' }, { category_id: 2, category_name: '数码外设' }, { category_id: 3, category_name: '好吃好喝' },
  { category_id: 4, category_name: '穿搭' }, { category_id: 5, category_name: '生活好物' }, { category_id: 6, category_name: '点卡卡券' },
]

type Row = [
  name: string, category_id: number, picture: string, price: number, newcomers: number, boxes: number, prizes: number[], terms?: Partial<Activity>,
]

const rows = (): Row[] => [
  ['铁甲小队盲盒 第二弹', 1, 'blindbox-blue', 39_00, 9_90, 27, [1031, 1311, 1321, 1341, 1431, 1511, 1541], {
    remark: '每盒一件，共 7 款，隐藏款为《峰境传说》守山人手办。\n拆开后可在“我的奖品”中填写收货信息，包邮到家；奖品不支持退换。',
  }],
  ['夜航外设福袋', 2, 'giftbox-purple', 59_90, 29_90, 18, [1011, 1051, 1061, 1071, 1101]],
  ['深夜零食盲盒', 3, 'blindbox-purple', 19_90, 0, 9, [1041, 1221, 1231]],
  ['签到免费抽', 5, 'giftbox-green', 0, 0, 9, [1101, 1431, 1511, 1551], { remark: '每天来拆一个，不花钱。' }],
  ['点券惊喜盒', 6, '', 29_00, 0, 9, [1611, 1612, 1613], { takesBalance: false, remark: '奖品为卡密，确认收货信息后立即到账。' }],
  ['第十赛季穿搭盲盒 卫衣棒球帽老爹鞋任你拆 尺码可换', 4, 'blindbox-pink', 69_00, 0, 18, [1411, 1421, 1431, 1441]],
  ['桌面好物盲盒', 5, 'giftbox-mint', 25_00, 0, 18, [1061, 1521, 1531, 1541]],
  ['抱抱熊和它的朋友们', 1, 'blindbox-brown', 49_00, 19_00, 18, [1031, 1034, 1311]],
  ['茶与咖啡的下午', 3, 'giftbox-yellow', 35_00, 0, 9, [1231, 1251, 1541]],
  ['双十二狂欢盲盒', 1, 'blindbox-red', 29_00, 0, 9, [1231, 1431, 1511], { start_time: now() - days(20), end_time: now() - days(6) }],
  ['夏日冰饮盲盒', 3, 'giftbox-blue', 15_00, 0, 9, [1221, 1541], { closed: true }],
]

const offer = remember(() => ({
  activities: rows().map(([name, category_id, picture, price, newcomers, boxes, prizes, terms], index): Activity => ({
    blindbox_id: index + 1, name, category_id, image: picture && `upload/goods/${picture}.jpg`, price, newcomers, boxes, prizes,
    start_time: now() - days(3), end_time: now() + days(12 + index), closed: false, takesBalance: true, remark: '', ...terms,
  })),
}))

export const allActivities = (): readonly Activity[] => offer.activities
export const activityWith = (id: number) => offer.activities.find(({ blindbox_id }) => blindbox_id === id) ?? refuse('盲盒活动不存在')

export const statusOf = ({ closed, end_time }: Activity) => closed ? -1 : end_time > now() ? 1 : 2

/** The numbers of an activity's boxes. */
export const boxesOf = ({ blindbox_id, boxes }: Activity) => Array.from({ length: boxes }, (_, place) => blindbox_id * 1000 + place + 1)

export const prizesOf = ({ prizes }: Activity) => prizes.map(id => wareById(id)!)

export const prizesLeft = (activity: Activity) => prizesOf(activity).reduce((sum, ware) => sum + Math.max(0, stockOf(ware)), 0)

/** The activity's rules. If a box costs money, they name the odds: the more pieces are left of a prize, the likelier it is. */
export function rulesOf(activity: Activity): string {
  const all = prizesLeft(activity)
  const odds = prizesOf(activity).map(ware => `${nameOf(ware)} ${(Math.max(0, stockOf(ware)) / all * 100).toFixed(1)}%`)
  return [activity.remark, ...activity.price && all ? [`每盒的概率（随剩余数量变化）：${odds.join('、')}。`] : []].filter(Boolean).join('\n')
}

control('blindbox/status', 'Ends an activity with blind boxes, closes it, or lets it run for another day.', { blindbox_id: 1, status: ['ended', 'closed', 'running'] },
  ({ blindbox_id, status }) => {
    Object.assign(activityWith(blindbox_id), { closed: status === 'closed', end_time: now() + (status === 'ended' ? 0 : days(1)) })
  })
