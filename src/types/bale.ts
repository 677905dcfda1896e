/** Bundles: a fixed number of pieces, chosen by the member, for one price. */
import type { MoneyText } from './member'

export interface BaleActivity {
  /** The price of `num` pieces together. */
  price: MoneyText
  num: number
  /** 0 has yet to begin, 1 runs, 2 is over. */
  status: 0 | 1 | 2
  /** Seconds. */
  end_time: number
  sku_list?: BaleSku[]
  /** Joined by commas. */
  sku_ids: string
}

export interface BaleSku {
  goods_id: number
  sku_id: number
  goods_name: string
  sku_name: string
  /** The SKU's specification, such as its colour. */
  spec_name: string
  introduction: string
  sku_image: string
  /** The price of one piece alone. */
  price: MoneyText
  stock: number
}

export interface BaleEndpoints {
  '/bale/api/bale/detail': { asked: { bale_id: number }, answer: BaleActivity }
}
