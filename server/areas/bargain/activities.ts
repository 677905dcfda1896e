/** Goods whose price friends may cut, and on which terms. */
import { days, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { goodsById, waresOf, type Ware } from '../goods/catalogue'

export interface Activity {
  bargain_id: number
  goods_id: number
  /** Cents. */
  floor: number
  /** How many friends it takes to cut the price down to `floor`. */
  friends: number
  /** How many hours friends have to help. */
  hours: number
  /** The member who begins a cut also makes the first one. */
  ownFirst: boolean
  /** The goods can be bought before its price has come down to `floor`. */
  sellsEarly: boolean
  /** Pieces of each SKU. */
  supply: number
  /** Seconds. */
  start_time: number
  end_time: number
  /** How many were sold before the shop opened. */
  sale_num: number
  browse_num: number
  share_num: number
}

type Row = [goods_id: number, floor: number, friends: number, sale_num: number, terms?: Partial<Activity>]

const rows: Row[] = [
  [102, 99_00, 12, 86, { hours: 48 }],
  [103, 0, 8, 412],
  [108, 1_00, 30, 3, { hours: 72, sellsEarly: false, supply: 2 }],
  [131, 0, 3, 158, { ownFirst: true }],
  [105, 59_00, 5, 64],
  [151, 9_90, 4, 321],
  [123, 9_90, 2, 77, { ownFirst: true }],
]

const running = remember(() => ({
  activities: rows.map(([goods_id, floor, friends, sale_num, terms], index): Activity => ({
    bargain_id: index + 1, goods_id, floor, friends, sale_num, hours: 24, ownFirst: false, sellsEarly: true, supply: 50,
    start_time: now(), end_time: now() + days(20 + index), browse_num: sale_num * 23 + 418, share_num: sale_num * 4 + 57, ...terms,
  })),
}))

export const activityWith = (id: number) => running.activities.find(({ bargain_id }) => bargain_id === id) ?? refuse('活动不存在')

export const goodsOf = ({ goods_id }: Activity) => goodsById(goods_id)!

export const isRunning = (activity: Activity) => activity.end_time > now() && goodsOf(activity).on_sale

export const runningActivities = () => running.activities.filter(isRunning)

/** The number of an activity's entry for a SKU. */
export const entryId = ({ bargain_id }: Activity, { goods, sku }: Ware) => bargain_id * 100 + goods.skus.indexOf(sku) + 1

export function entryWith(id: number): { activity: Activity, ware: Ware } {
  const activity = activityWith(Math.floor(id / 100))
  return { activity, ware: waresOf(goodsOf(activity))[id % 100 - 1] ?? refuse('商品不存在') }
}

control('bargain/end', 'Ends an activity that cuts prices, or lets it run for so many more hours.', { bargain_id: 2, hours: 0 }, ({ bargain_id, hours }) => {
  activityWith(bargain_id).end_time = now() + hours * 3600
})
