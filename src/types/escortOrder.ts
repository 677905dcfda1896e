import type { PageFields } from './api'
import type { SkuSpec } from './goods'
import type { Flag, JsonText, MoneyText, Word } from './member'

/** A companion order as escorts see it listed. */
export interface EscortOrder {
  order_id: number
  order_no: string
  /** `orderStatus`: a paid one waits for an escort. */
  order_status: number
  status: 'pending_pay' | 'pending_accept' | 'processing' | 'completed' | 'cancelled'
  /** The label of `status`, or a note that the buyer wants a refund. */
  statusText: string
  /** The escort whose skill was ordered, who alone may take it; 0 for an order open to all. */
  goods_dailian_id: number
  /** The buyer's nickname. */
  nickname: string
  /** The ordered skill; empty for an order without goods. */
  goods_name: string
  sku_name: string
  /** Image path or full address. */
  sku_image: string
  sku_spec_format: JsonText<SkuSpec[]> | SkuSpec[]
  /** Replaces the type label that the client would choose. */
  service_order_type?: string
  server: string
  order_money?: MoneyText
  pay_money: MoneyText
  /** The buyer's name and account in the game. */
  name?: string
  game_name?: string
  game_sn?: string
  game_region?: string
  /** Hours, as a decimal text such as "2.00"; empty for a prize, which has none. */
  num: number | string
  buyer_message?: string
  /** The creation time, ready to be shown. */
  createTime: string
  /** Seconds. */
  create_time: number
}

/** One of the games that orders are sorted by, and how many there are. */
export interface OrderCategory {
  category_id: number | ''
  category_name: string
  num: number
}

/** A notice to an escort of an order that they could take. */
export interface EscortNewOrder {
  order_id?: number | string
  /** "designated" when the buyer chose this escort; anything else is an order open to all. */
  type?: Word
  /** One id, or several joined by commas. */
  category_id?: number | string
  category_name?: string
}

/** "paid" is for the open orders. The others are for orders that the escort has taken: all of them, or those in one state. */
export type EscortOrderTab = 'paid' | 'received' | 'complete' | 'close' | 'all'

interface EscortOrderPage {
  list?: EscortOrder[]
  count?: number
}

interface EscortOrderFilter extends PageFields {
  limit?: number
  search_text?: string
  category_id?: OrderCategory['category_id']
  order_status?: EscortOrderTab
}

export interface EscortOrderEndpoints {
  '/api/order/canReceiveLists': { asked: EscortOrderFilter, answer: EscortOrderPage }
  '/api/order/receiveLists': { asked: EscortOrderFilter, answer: EscortOrderPage }
  '/api/order/receiveCategorys': { asked: { order_status: EscortOrderTab }, answer: OrderCategory[] }
  '/api/order/receive': { asked: { order_id: number }, answer: null }
  '/api/order/completeReceive': { asked: { order_id: number }, answer: null }
  /** The orders after `last_order_id`. With `reset` none of them, only the `max_order_id` from which the next call goes on. */
  '/api/order/voiceRemindCheck': {
    asked: { last_order_id: number, limit?: number, reset?: Flag }
    answer: { list?: EscortNewOrder[], max_order_id?: number }
  }
}
