import { timeStampTurnTime } from '@/common/values/time'
import type { ExchangeDetail } from '@/types/pointExchange'

type Terms = Pick<
  ExchangeDetail, 'balance' | 'coupon_type' | 'at_least' | 'money' | 'discount' | 'discount_limit' | 'validity_type' | 'fixed_term' | 'end_time'
>

/** Tells the value of a coupon or a red packet and how long it is valid, one line each. */
export function benefitsOf(item: Terms): string[] {
  if (!item.coupon_type) return Number(item.balance) > 0 ? [`内含${item.balance}元`] : []
  const [least, most] = [Number(item.at_least) || 0, Number(item.discount_limit) || 0]
  const values = {
    random: ['无门槛优惠券'],
    reward: [least ? `满${least}减${Number(item.money)}` : `无门槛减${Number(item.money)}元`],
    discount: [`${least ? `满${least}元 ` : ''}${Number(item.discount)}折`, most ? `最多优惠${most}元` : ''],
  }
  const end = timeStampTurnTime(item.end_time ?? 0)
  const validity = Number(item.validity_type) === 1 ? `领取之日起${item.fixed_term}天内有效` : end ? `${end}到期` : '长期有效'
  return [...values[item.coupon_type], validity].filter(Boolean)
}
