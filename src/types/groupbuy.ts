/** A lower price for members who buy several pieces at once. */
import type { PageFields } from './api'
import type { ActivityFields, GoodsReply, PosterFields, SkuReply } from './goods'
import type { MoneyText } from './member'

interface GroupbuyGoods {
  groupbuy_id: number
  goods_name: string
  /** Separated by commas, the main one first. */
  goods_image: string
  label_name: string
  goods_stock: number
  price: MoneyText
  groupbuy_price: MoneyText
}

export interface GroupbuyEndpoints {
  '/groupbuy/api/goods/page': { asked: PageFields, answer: { list: GroupbuyGoods[], count?: number, page_count?: number } }
  '/groupbuy/api/goods/detail': { asked: { groupbuy_id: number }, answer: { goods_sku_detail?: (GoodsReply & ActivityFields) | null } }
  '/groupbuy/api/goods/goodsSku': { asked: { goods_id: number, groupbuy_id: number }, answer: SkuReply[] }
  '/groupbuy/api/goods/poster': { asked: PosterFields, answer: { path: string } }
}
