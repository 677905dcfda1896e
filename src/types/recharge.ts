/** Buying balance: packages, and the orders for them. */
import type { PageFields } from './api'
import type { MoneyText } from './member'

export interface RechargePackage {
  recharge_id: number
  /** The amount that is added to the balance. */
  face_value: MoneyText
  buy_price: MoneyText
  /** Extra gifts; 0 and empty for none. */
  point: number
  growth: number
  /** Ids of coupons, separated by commas. */
  coupon_id?: number | string
}

export interface RechargeOrder extends Pick<RechargePackage, 'buy_price' | 'point' | 'growth' | 'coupon_id'> {
  order_no: string
  /** Seconds. */
  create_time: number
}

interface Packages {
  list?: RechargePackage[]
}

export interface RechargeEndpoints {
  '/memberrecharge/api/memberrecharge/page': { asked: PageFields, answer: Packages }
  /** The packages by which an escort pays the deposit. */
  '/memberrecharge/api/memberrecharge/deposit': { asked: PageFields, answer: Packages | RechargePackage[] | RechargePackage }
  /** Answers the serial of the bill, by itself or in a record. A user's fee depends on `recharge_platform`, the phone's system. */
  '/memberrecharge/api/ordercreate/create': {
    asked: { recharge_id: number, recharge_platform?: 'ios' | 'android' }
    answer: string
  }
  '/memberrecharge/api/order/page': { asked: PageFields, answer: { list: RechargeOrder[], count?: number } }
}
