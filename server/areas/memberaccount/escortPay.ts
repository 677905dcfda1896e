import type { Account } from '../member/members'
import { changeAccount, type Entry } from './ledger'

const SHARE = 0.8

/** An escort gets his share of what a member has paid for him, as cash and at once. Answers the share. */
export function payEscort({ member_id }: Account, cents: number, source: Pick<Entry, 'from_type' | 'remark' | 'type_tag'>): number {
  const share = Math.round(cents * SHARE)
  changeAccount({ member_id, account_type: 'balance_money', account_data: share, ...source })
  return share
}
