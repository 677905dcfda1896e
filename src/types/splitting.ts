/** Groups of friends that split an amount between them, into coupons or onto their balances. */
import type { PageFields } from './api'
import type { MoneyText } from './member'

/** The field that holds an activity's id, for each of the two kinds. */
interface SplitIds {
  coupon: 'coupon_id'
  hongbao: 'hongbao_id'
}
type Named<Kind extends keyof SplitIds> = Record<SplitIds[Kind], number>

export interface SplitGroup {
  group_id: number
  /** The member who has started it. */
  header_id: number
  header_nickname: string
  header_headimg?: string
  /** The number of members that make it full, its starter included. */
  num: number
  /** `money` is the member's share, empty until the group is full. The times, in seconds, say when the member's coupon can be used. */
  member_list: { member_id: number, headimg: string, money: MoneyText | '', coupon_start_time?: number, coupon_end_time?: number }[]
  /** 0 forming, 1 succeeded, 2 failed. */
  status: 0 | 1 | 2
  start_time: number
  end_time: number
}

export interface SplitActivity {
  money: MoneyText
  /** 1 while it runs, -1 or 2 once it has ended. */
  status: 1 | -1 | 2
  start_time: number
  end_time: number
  remark: string
  /** The viewer; 0 for a guest. */
  member_id: number
  inviter_info?: { nickname: string, headimg: string }
  /** Empty where there is none. */
  group_info?: SplitGroup | ''
  /** 1 for a coupon that can only be used on an order of `at_least` so much. */
  is_limit?: 0 | 1
  at_least?: MoneyText
  /** The ids of the only goods that a coupon can be used for, joined by commas. */
  goods_ids?: string
}

export interface SplitActivityRow {
  name: string
  image: string
  /** The number of members who split it. */
  divide_num: number
  money: MoneyText
  /** 0 counts until `end_time`, anything else `fixed_term` days from receipt. */
  validity_type: number
  fixed_term: number
  end_time: number
  /** The viewer's own group: 0 is forming, 1 has succeeded, 2 for none or a failed one. */
  g_status: 0 | 1 | 2
}

export interface SplitGroupRow extends SplitActivityRow {
  group_id: number
  start_time: number
  /** 1 offers to look at a failed group, 0 to start anew. */
  is_look: 0 | 1
  group_member_list?: { headimg: string }[]
}

interface Paged<Row> {
  list: Row[]
  count?: number
  page_count?: number
}

type SplitCalls<Kind extends keyof SplitIds, Api extends string, Join extends string> =
  & Record<`${Api}/info`, { asked: Named<Kind> & { inviter_id: number, group_id: number }, answer: SplitActivity & Named<Kind> }>
  /** Answers the new group's id. */
  & Record<`${Api}/launch`, { asked: Named<Kind>, answer: number }>
  & Record<`${Api}/${Join}`, { asked: { group_id: number }, answer: null }>
  & Record<`${Api}/lists`, { asked: PageFields, answer: Paged<SplitActivityRow & Named<Kind>> }>
  /** The code on the poster opens the activity. */
  & Record<`${Api}/poster`, { asked: Named<Kind> & { group_id: number, inviter_id: number }, answer: { path: string } }>
  & Record<`${Api}/launchPage`, { asked: PageFields & { status: string }, answer: Paged<SplitGroupRow & Named<Kind>> }>

export type SplittingEndpoints =
  & SplitCalls<'coupon', '/divideticket/api/divideticket', 'divideticket'>
  & SplitCalls<'hongbao', '/hongbao/api/hongbao', 'divide'>
