/** The texts on coupons. */
import type { CouponTypeInfo } from '@/types/coupon'
import { timeStampTurnTime } from '../values/time'

type Value = Pick<CouponTypeInfo, 'type' | 'money' | 'discount'>

/** The value without trailing zeros, such as "10" or "8.5". */
export const couponValue = ({ type, money, discount }: Value) => ({ number: Number(type === 'discount' ? discount : money) || 0, isRate: type === 'discount' })

export const threshold = ({ at_least }: Pick<CouponTypeInfo, 'at_least'>) => Number(at_least) > 0 ? `满${Number(at_least)}元可用` : '无门槛优惠券'

/** The invisible sign behind each hyphen keeps the date from being broken at the end of a line. */
const lastDay = (end_time: number | string = 0) => timeStampTurnTime(end_time).replaceAll('-', '-\u2060')

export const endText = (end_time: number | string = 0) => `有效期：${lastDay(end_time) || '长期有效'}`

type Lasting = Pick<CouponTypeInfo, 'validity_type' | 'end_time' | 'fixed_term'>

/** How long a coupon can be used. `until` is put before a date, `days` behind a number of days. */
export const lasting = ({ validity_type, end_time, fixed_term }: Lasting, days = '日内有效', until = '') => {
  if (validity_type === 0) return until + lastDay(end_time)
  return validity_type === 1 ? `领取之日起${fixed_term}${days}` : '长期有效'
}

export const validity = (coupon: Lasting, days?: string) => `有效期：${lasting(coupon, days)}`

export const mostOff = ({ discount_limit }: Pick<CouponTypeInfo, 'discount_limit'>) => Number(discount_limit) > 0 ? `(最大优惠${Number(discount_limit)}元)` : ''

/** 0: can be taken; 1: the member has as many as allowed; 2: can't be taken. */
export function useStateOf({ count, lead_count, max_fetch, member_coupon_num, received_type }: CouponTypeInfo): 0 | 1 | 2 {
  if (received_type === 'expire' || count === lead_count) return 2
  return max_fetch && Number(member_coupon_num) >= max_fetch ? 1 : 0
}

/** The stores in which a coupon can be used; empty for one that can only be used online. */
export const storesOf = ({ use_channel, use_store, use_store_name }: Pick<CouponTypeInfo, 'use_channel' | 'use_store' | 'use_store_name'>) =>
  use_channel === 'online' ? '' : `适用门店：${use_store === 'all' ? '全部门店' : use_store_name}`
