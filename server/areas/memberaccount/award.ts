import { takeCoupon } from '../coupon/coupons'
import { couponType } from '../coupon/couponTypes'
import type { Account } from '../member/members'
import { changeAccount, type AccountType, type Entry } from './ledger'

export interface Award extends Partial<Record<AccountType, number>> {
  /** The type of the coupon. */
  coupon: number
}

/** Gives a member several things at once. */
export function award(member: Account, { coupon, ...sums }: Award, cause: Pick<Entry, 'from_type' | 'remark' | 'type_tag'>) {
  for (const [account_type, account_data] of Object.entries(sums) as [AccountType, number][]) {
    changeAccount({ member_id: member.member_id, ...cause, account_type, account_data })
  }
  takeCoupon(couponType(coupon)!, member)
}
