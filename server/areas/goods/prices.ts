/** Prices of goods, in cents. */
import { now } from '../../desk/clock'
import type { Account } from '../member/members'
import { isDiscounted, type Ware } from './catalogue'

/** Without a running discount, `discount` is the usual price. `member` is 0 if the visitor has no price of their own. */
export function pricesFor({ goods, sku }: Ware, visitor?: Account) {
  const share = goods.for_members && visitor ? levelShare(visitor) : 100
  return {
    price: sku.cents,
    discount: isDiscounted(goods) ? perCent(sku.cents, goods.discount.percent) : sku.cents,
    member: share < 100 ? perCent(sku.cents, share) : 0,
  }
}

/** The price of one piece for this visitor. */
export function priceFor(ware: Ware, visitor?: Account): number {
  const { discount, member } = pricesFor(ware, visitor)
  return member ? Math.min(discount, member) : discount
}

/**
 * The price of one piece in an activity, at `percent` per cent of the usual price.
 * It has no odd cents, like the price tags in shops: it ends on 90 cents, or on whole tenths below ten yuan.
 */
export function tagPrice(ware: Ware, percent: number): number {
  const cents = perCent(priceFor(ware), percent)
  return cents < 10_00 ? Math.round(cents / 10) * 10 : Math.floor((cents + 10) / 100) * 100 - 10
}

const perCent = (cents: number, share: number) => Math.round(cents * share / 100)

const levelShare = ({ member_level_info, level_expire_time }: Account) =>
  level_expire_time && level_expire_time <= now() ? 100 : member_level_info.consume_discount
