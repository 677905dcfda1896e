/** What goods cost, in cents. */
import { now } from '../../desk/clock'
import type { Account } from '../member/members'
import { isDiscounted, type Ware } from './catalogue'

/** `discount` is the price itself while none runs; `member` is 0 without a price of his own. */
export function pricesFor({ goods, sku }: Ware, visitor?: Account) {
  const share = goods.for_members && visitor ? levelShare(visitor) : 100
  return {
    price: sku.cents,
    discount: isDiscounted(goods) ? perCent(sku.cents, goods.discount.percent) : sku.cents,
    member: share < 100 ? perCent(sku.cents, share) : 0,
  }
}

/** What this visitor pays for one. */
export function priceFor(ware: Ware, visitor?: Account): number {
  const { discount, member } = pricesFor(ware, visitor)
  return member ? Math.min(discount, member) : discount
}

/**
 * What an activity asks for one, at so many per cent of the usual price. As on the tags of a shop there are no odd cents: it ends on 90
 * cents, or on whole tenths below ten yuan.
 */
export function tagPrice(ware: Ware, percent: number): number {
  const cents = perCent(priceFor(ware), percent)
  return cents < 10_00 ? Math.round(cents / 10) * 10 : Math.floor((cents + 10) / 100) * 100 - 10
}

const perCent = (cents: number, share: number) => Math.round(cents * share / 100)

const levelShare = ({ member_level_info, level_expire_time }: Account) =>
  level_expire_time && level_expire_time <= now() ? 100 : member_level_info.consume_discount
