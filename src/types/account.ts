/** Accounts of a member (stored value, cash, points, growth), and their entries. */
import type { NoFields, PageFields } from './api'
import type { Flag, MoneyText } from './member'

/** Stored value can only be spent; cash can be withdrawn. */
interface AccountInfo {
  balance?: MoneyText
  balance_money?: MoneyText
  point?: number
}

export interface MemberAccountEntry {
  /** The reason for the entry, in words. */
  type_name: string
  remark: string
  /** Seconds. */
  create_time: number
  /** Above 0 is income. */
  account_data: MoneyText | number
  /** The kind of its source, such as "order". */
  from_type: string
  /** The id of the record that caused the entry, for a refund that of its order. Empty without a record. */
  type_tag: number | string
}

/** The kinds of sources of an account, by `from_type`. */
export type SourceTypes = Record<string, { type_name: string }>

export type AccountFromTypes = Partial<Record<'balance' | 'balance_money' | 'point', SourceTypes | ''>>

export interface AccountEndpoints {
  /** `account_type` names the wanted accounts, separated by commas. Without it the answer has the money accounts. */
  '/api/memberaccount/info': { asked: { account_type?: string }, answer: AccountInfo }
  /** The answer comes without an envelope, see `wholeReplies`. */
  '/api/memberaccount/fromType': { answer: AccountFromTypes }
  '/api/memberaccount/page': {
    /** `date` is a month, "2026-03"; `related_id` an activity's record. An empty text or 0 leaves that filter out. */
    asked: PageFields & { account_type: string, from_type: string, date: string, related_id: number }
    answer: { list: MemberAccountEntry[], count?: number }
  }
  '/api/memberaccount/point': { asked: NoFields, answer: { point: number, point_all: number, point_use: number, point_today: number } }
  '/api/memberaccount/sum': { asked: { account_type: 'point' | 'growth', from_type: string }, answer: number }
  '/api/memberwithdraw/config': { answer: { is_use: Flag } }
  '/memberrecharge/api/memberrecharge/config': { answer: { is_use: Flag } }
}
