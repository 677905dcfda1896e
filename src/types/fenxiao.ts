/** Goods that earn whoever brings their buyer a commission. */
import type { PageFields } from './api'
import type { Flag, MoneyText } from './member'

export interface FenxiaoGoodsItem {
  goods_id: number
  sku_id: number
  goods_name: string
  /** Separated by commas, the main one first. */
  goods_image: string
  sku_name: string
  sku_image: string
  label_name: string
  discount_price: MoneyText
  commission_money: MoneyText
  /** Whether the member follows it, and the number by which he does. */
  is_collect?: Flag
  collect_id?: number
}

export interface FenxiaoEndpoints {
  /** A `page_size` of 0 asks for those of `goods_id_arr`, whose ids are joined by commas. */
  '/fenxiao/api/goods/page': {
    asked: PageFields & { category_id?: number, category_level?: number, goods_id_arr?: string }
    answer: { list: FenxiaoGoodsItem[], count: number }
  }
  '/fenxiao/api/goodscollect/add': { asked: { goods_id: number, sku_id: number }, answer: number }
  '/fenxiao/api/goodscollect/delete': { asked: { collect_id: number }, answer: null }
}
