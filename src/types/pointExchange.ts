/** What members exchange their points for. */
import type { MoneyText } from './member'

export interface ExchangeOrder {
  order_id: number
  order_no: string
  /** The serial of what is paid in money; empty where points alone pay. */
  out_trade_no: string
  /** 1 goods, 2 a coupon, 3 a red packet. */
  type: 1 | 2 | 3
  /** The shop order by which exchanged goods are sent; 0 when there is none. */
  relate_order_id: number
  exchange_goods_id: number
  exchange_name: string
  /** Image path; may be empty for coupons and red packets. */
  exchange_image: string
  point: number
  price: MoneyText
  num: number
  delivery_price: MoneyText
  order_money: MoneyText
  /** 0 unpaid, 1 done, -1 closed. */
  order_status: 0 | 1 | -1
  create_time: number
  close_time: number
  /** JSON text, or empty. */
  delivery_store_info: string
}

export interface PointExchangeEndpoints {
  '/pointexchange/api/order/info': { asked: { order_id: number }, answer: ExchangeOrder }
}
