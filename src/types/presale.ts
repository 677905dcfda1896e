/** Goods that are paid for in advance. */
import type { MoneyText } from './member'

export interface PresaleGoods {
  presale_id: number
  goods_name: string
  /** Separated by commas, the main one first. */
  goods_image: string
  price: MoneyText
  /** Empty where members pay as much as everybody. */
  member_price: MoneyText | ''
}

export interface PresaleEndpoints {
  /** `num` of them, or with 0 those of `goods_id_arr`, whose ids are joined by commas. */
  '/presale/api/goods/lists': { asked: { num: number, goods_id_arr?: string }, answer: PresaleGoods[] }
}
