/** Goods whose price friends may cut, and the cuts that members have begun. */
import type { BargainGoods, RunningCut } from '@/types/bargain'
import { now } from '../../desk/clock'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { goodsById } from '../goods/catalogue'
import { priceFor } from '../goods/prices'
import { firstWare } from '../goods/selling'
import { ownOf, type Account } from '../member/members'

interface Activity {
  bargain_id: number
  goods_id: number
  /** Cents. */
  floor: number
  sale_num: number
}

const activities: Activity[] = [[102, 99_00, 86], [103, 0, 412], [108, 1_00, 203], [131, 0, 158], [105, 59_00, 64], [151, 9_90, 321], [123, 0, 77]]
  .map(([goods_id, floor, sale_num], index) => ({ bargain_id: index + 1, goods_id: goods_id!, floor: floor!, sale_num: sale_num! }))

interface Cut {
  launch_id: number
  member_id: number
  bargain_id: number
  /** By how many cents each friend has cut the price. */
  helps: number[]
  end_time: number
}

const launched = remember(() => ({
  cuts: [{ launch_id: 1, member_id: 1001, bargain_id: 2, helps: [12_30, 8_50, 3_20], end_time: now() + 20 * 3600 }] as Cut[],
}))

export const cutsOf = (member: Account | undefined) => member ? ownOf(member, launched.cuts).filter(({ end_time }) => end_time > now()) : []

const factsOf = ({ bargain_id, goods_id, floor }: Activity) => {
  const goods = goodsById(goods_id)!
  return {
    bargain_id, goods_name: goods.goods_name, goods_image: goods.images.join(),
    price: moneyText(priceFor(firstWare(goods))), floor_price: moneyText(floor),
  }
}

export const goodsToCut = (): BargainGoods[] => activities
  .filter(({ goods_id }) => goodsById(goods_id)?.on_sale)
  .map(activity => ({ ...factsOf(activity), sale_num: activity.sale_num }))

export function runningCut({ launch_id, bargain_id, helps, end_time }: Cut): RunningCut {
  const activity = activities.find(one => one.bargain_id === bargain_id)!
  const goods = goodsById(activity.goods_id)!
  const left = Math.max(activity.floor, priceFor(firstWare(goods)) - helps.reduce((sum, cents) => sum + cents, 0))
  return { ...factsOf(activity), launch_id, label_name: goods.label_name, join_num: helps.length, curr_price: moneyText(left), end_time }
}
