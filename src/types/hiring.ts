/** How members hire escorts, and apply to become one. */
import type { PageFields } from './api'
import type { DisplayConfig, EscortGoodsItem } from './category'
import type { GoodsReply } from './goods'
import type { MoneyText } from './member'
import type { OrderData, OrderRow } from './order'

/** An escort whom a member can choose for an order by form. */
export interface StoreEscort {
  /** The escort's member id. */
  store_id: number
  store_name: string
  /** 1 a man, 2 a woman, 0 untold; or in words. */
  gender?: number | string
  image?: string
  /** The escort's own description. */
  strength?: string
  /** The price of an hour. */
  price?: MoneyText
}

/** An employee of the shop who reviews applications. */
export interface Auditor {
  uid: number
  username: string
}

/** An order by form, which escorts can take. */
export interface PublishOrderParams {
  /** The wanted escort. Empty leaves the order to the first one who takes it. */
  store_id: number | ''
  category_id: number
  /** Number of hours, and yuan for each of them. */
  hour: number
  price: number
  /** 0 doesn't matter, 1 a man, 2 a woman. */
  sex: 0 | 1 | 2
  remark: string
}

interface EscortApplication {
  /** The auditor's id. */
  uid: number
  realname: string
  mobile: string
  game: string
  game_region: string
  game_account: string
  remark: string
}

type CompanionOrder<Order> = Order & {
  /** The game. */
  category_name: string
}

export interface HiringEndpoints {
  '/api/goods/memberDlGoodsLists': {
    asked: PageFields & { goods_state: number, category_id: number, order: string, sort: string }
    answer: { list: EscortGoodsItem[], page_count: number, display_config?: DisplayConfig }
  }
  '/api/goodssku/goodsDetail': { asked: { sku_id: number, goods_id: number }, answer: { goods_sku_detail?: GoodsReply | null } }
  /** Answers the serial of the order's bill. */
  '/api/ordercreate/publish': { asked: PublishOrderParams, answer: string }
  '/api/store/lists': { asked: { category_id: number }, answer: { list: StoreEscort[] } }
  '/api/user/lists': { answer: Auditor[] }
  '/api/member/applyDailian': { asked: EscortApplication, answer: null }
  '/api/publish/lists': { asked: PageFields & { order_status: string, searchText: string }, answer: { list: CompanionOrder<OrderRow>[], count?: number } }
  '/api/publish/detail': { asked: { order_id: number, merchant_trade_no?: string }, answer: CompanionOrder<OrderData> }
}
