/** Flash sales: some goods at a special price, in slots of the day. */
import type { PageFields } from './api'
import type { ActivityFields, GoodsReply, PosterFields, SkuReply } from './goods'
import type { MoneyText } from './member'

export interface SeckillSlot {
  /** A slot has the same id today and tomorrow. */
  id: number
  /** Seconds after midnight. */
  seckill_start_time: number
  seckill_end_time: number
  type: 'today' | 'tomorrow'
}

export interface SeckillGoods {
  /** The number that opens the goods' page, where it is called `seckill_id`. It isn't the number of the sale. */
  id: number
  goods_name: string
  /** Separated by commas, the main one first. */
  goods_image: string
  sale_num: number
  goods_stock: number
  seckill_price: MoneyText
  price: MoneyText
}

export interface SeckillEndpoints {
  /** The slots that have not ended yet, the next one first. */
  '/seckill/api/seckill/lists': { answer: { list: SeckillSlot[] } }
  '/seckill/api/seckillgoods/page': {
    asked: PageFields & { seckill_time_id: number }
    answer: { list: SeckillGoods[], count?: number, page_count?: number }
  }
  /** `seckill_id` is the `id` of a row. */
  '/seckill/api/seckillgoods/detail': { asked: { seckill_id: number }, answer: { goods_sku_detail?: (GoodsReply & ActivityFields) | null } }
  '/seckill/api/seckillgoods/goodsSku': { asked: { goods_id: number, seckill_id: number }, answer: SkuReply[] }
  '/seckill/api/seckillgoods/poster': { asked: PosterFields, answer: { path: string } }
}
