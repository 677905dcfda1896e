/** Goods that are paid for in advance: a deposit now, the rest when the shop has them. */
import type { PageFields } from './api'
import type { CalculateData, CheckoutFields, PaymentData } from './checkout'
import type { ActivityFields, GoodsReply, PosterFields, SkuReply } from './goods'
import type { Flag, MoneyText } from './member'
import type { refundStatus } from './order'

export interface PresaleGoods {
  presale_id: number
  goods_name: string
  /** Separated by commas, the main one first. */
  goods_image: string
  label_name: string
  price: MoneyText
  /** Empty where members pay the usual price. */
  member_price: MoneyText | ''
  presale_deposit: MoneyText
  /** The amount that the deposit takes off the price. */
  presale_price: MoneyText
}

type PaymentLine = PaymentData['goods_list'][number]

export interface PresalePaymentData extends Omit<PaymentData, 'modules' | 'available_store_ids' | 'goods_list'> {
  modules?: PaymentData['modules']
  available_store_ids?: PaymentData['available_store_ids']
  goods_list: (Omit<PaymentLine, 'sku_id' | 'sku_spec_format'> & Partial<Pick<PaymentLine, 'sku_id' | 'sku_spec_format'>>)[]
  /** 1 where a deposit isn't given back. */
  promotion_presale_info?: { is_deposit_back: Flag }
  presale_info?: { presale_deposit: MoneyText, deposit_agreement: string }
  /** The deposit for all pieces; `presale_money` is the amount that it takes off their price. */
  presale_deposit_money: MoneyText
  presale_money: MoneyText
  member_account?: PaymentData['member_account'] & { balance_total: MoneyText }
  /** Also has the reason why a store's courier doesn't deliver, as a code and in words, and the lowest amount for a delivery. */
  delivery?: PaymentData['delivery'] & { delivery_type?: 'local', error?: string, error_msg?: string, start_money?: MoneyText }
}

/** Fields that an ordinary checkout always answers, and a presale's may leave out. */
type Untold = 'goods_list' | 'coupon_money' | 'point_money' | 'member_card_money' | 'coupon_id' | 'max_usable_point'

export interface PresaleCalculateData extends Omit<CalculateData, Untold | 'delivery'>, Partial<Pick<CalculateData, Untold>> {
  delivery?: Partial<CalculateData['delivery']>
  order_money: MoneyText
  /** The sum to pay later. `pay_money` is the deposit without the part that the balance pays. */
  final_money: MoneyText
}

/** 0 waits for its deposit, 1 for the rest, 2 is an ordinary order by now, -1 is closed. */
export type PresaleStatus = 0 | 1 | 2 | -1

export type PresaleAction = 'orderPayDeposit' | 'orderClose' | 'orderPayFinal' | 'refundDeposit' | 'deleteOrder'

/** Times are in seconds, 0 for what hasn't happened. */
export interface PresaleOrderRecord {
  id: number
  order_no: string
  order_status: PresaleStatus
  order_status_name: string
  /** The state of the deposit's refund. An order whose deposit is refunded closes. */
  refund_status: typeof refundStatus['none' | 'asked' | 'refused']
  /** 0 where the deposit can be refunded. */
  is_deposit_back: Flag
  action?: { action: PresaleAction, title: string }[]
  /** When the rest can be paid. */
  pay_start_time: number
  pay_end_time: number
  /** The serial of the bill for the rest; empty until the member has begun to pay it. */
  final_out_trade_no: string
  presale_id: number
  sku_name: string
  sku_image: string
  price: MoneyText
  num: number
  /** The part of the deposit that is still to pay, and the whole deposit. */
  pay_deposit_money: MoneyText
  presale_deposit_money: MoneyText
  presale_money: MoneyText
  final_money: MoneyText
  order_money: MoneyText
  goods_money: MoneyText
  delivery_money: MoneyText
  invoice_money: MoneyText
  /** Per cent. */
  invoice_rate: number
  invoice_delivery_money: MoneyText
  promotion_money: MoneyText
  coupon_money: MoneyText
  point_money: MoneyText
  balance_deposit_money: MoneyText
  balance_final_money: MoneyText
  create_time: number
  close_time: number
  pay_deposit_time: number
  pay_final_time: number
  deposit_pay_type_name: string
  final_pay_type_name: string
  delivery_type_name: string
  buyer_message: string
}

type OrderStep<Answer> = { asked: { order_id: number }, answer: Answer }

export interface PresaleEndpoints {
  /** The first `num` goods, or with 0 those whose ids `goods_id_arr` holds, joined by commas. */
  '/presale/api/goods/lists': { asked: { num: number, goods_id_arr?: string }, answer: PresaleGoods[] | null }
  '/presale/api/goods/page': { asked: PageFields, answer: { list: PresaleGoods[], count?: number, page_count?: number } }
  '/presale/api/goods/detail': { asked: { id: number, sku_id?: number }, answer: { goods_sku_detail?: (GoodsReply & ActivityFields) | null } }
  '/presale/api/goods/goodsSku': { asked: { goods_id: number, presale_id: number }, answer: SkuReply[] }
  '/presale/api/goods/poster': { asked: PosterFields, answer: { path: string } }
  '/presale/api/ordercreate/depositPayment': { asked: CheckoutFields, answer: PresalePaymentData }
  '/presale/api/ordercreate/depositCalculate': { asked: CheckoutFields, answer: PresaleCalculateData }
  /** Answers the serial of the deposit's bill. A refusal's `error_code` 10 is a missing address, 12 one out of reach. */
  '/presale/api/ordercreate/depositCreate': { asked: CheckoutFields, answer: string }
  '/presale/api/order/page': {
    asked: PageFields & { order_status: PresaleStatus | '' }
    answer: { list: PresaleOrderRecord[], count?: number, page_count?: number }
  }
  '/presale/api/order/detail': OrderStep<PresaleOrderRecord>
  '/presale/api/order/close': OrderStep<null>
  '/presale/api/order/delete': OrderStep<null>
  '/presale/api/order/refundDeposit': OrderStep<null>
  /** These two answer the serial to pay. */
  '/presale/api/order/payDeposit': OrderStep<string>
  '/presale/api/order/payFinal': { asked: { order_id: number, is_balance: Flag }, answer: string }
}
