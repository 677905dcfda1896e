/** Prices that friends help to cut. */
import type { MoneyText } from './member'

export interface BargainGoods {
  bargain_id: number
  goods_name: string
  /** Separated by commas, the main one first. */
  goods_image: string
  price: MoneyText
  /** How far the price can fall. */
  floor_price: MoneyText
  sale_num: number
}

/** A cut that the member has begun. */
export interface RunningCut extends Omit<BargainGoods, 'sale_num'> {
  launch_id: number
  label_name: string
  /** How many have helped. */
  join_num: number
  curr_price: MoneyText
  /** In seconds. */
  end_time: number
}

export interface BargainEndpoints {
  /** `num` of them, or with 0 those of `id_arr`, whose ids are joined by commas. */
  '/bargain/api/goods/lists': { asked: { num: number, id_arr?: string, is_exclude_bargaining: 0 | 1 }, answer: BargainGoods[] }
  '/bargain/api/goods/bargainingList': { answer: RunningCut[] }
}
