/** The gifts that come with a level, and the time that a bought one lasts. */
import type { MemberLevel } from '@/types/member'
import { days, now } from '../../desk/clock'
import { takeCoupon } from '../coupon/coupons'
import { couponType } from '../coupon/couponTypes'
import { growthLevels, withLevel } from '../member/levels'
import { accountWith, type Account } from '../member/members'
import { changeAccount, entriesOf, heldBy, whenGrown } from '../memberaccount/ledger'

/** `tag` is the number of the record that has brought the level; the ledger keeps it with the gifts. */
export function giveLevelGifts(member: Account, level: MemberLevel, tag: number) {
  const entry = { member_id: member.member_id, from_type: 'level', remark: `${level.level_name}礼包`, type_tag: tag } as const
  changeAccount({ ...entry, account_type: 'point', account_data: level.send_point })
  changeAccount({ ...entry, account_type: 'balance', account_data: level.send_balance * 100 })
  for (const id of level.send_coupon.split(',').filter(Boolean)) takeCoupon(couponType(Number(id))!, member)
}

/** Gives a member a card for `more` days. If they have the same card already, it is prolonged; any other one is replaced. */
export function holdCard(member: Account, card: MemberLevel, more: number) {
  const left = member.member_level === card.level_id ? Math.max(0, member.level_expire_time - now()) : 0
  Object.assign(member, withLevel(card, now() + left + days(more)))
}

/** Gives a member the card that was bought with an order, unless they have another card that lasts longer. */
export function addCard(member: Account, card: MemberLevel, more: number) {
  if (member.member_level === card.level_id || member.level_expire_time < now() + days(more)) holdCard(member, card, more)
}

// The gifts of a level come once, even if a member loses growth and reaches the level again.
whenGrown(member_id => {
  const member = accountWith(member_id)
  const reached = growthLevels.filter(({ growth }) => growth && growth <= heldBy(member, 'growth'))
  const had = entriesOf(member, ['point']).filter(({ from_type }) => from_type === 'level').map(({ type_tag }) => type_tag)
  for (const level of reached.filter(({ level_id }) => !had.includes(level_id))) giveLevelGifts(member, level, level.level_id)
})
