/** Rewards for members who bring friends. */
import type { NoFields, PageFields } from './api'
import type { PosterFields } from './goods'
import type { MoneyText } from './member'

export type FriendReward = 'balance' | 'point' | 'coupon'

/** An activity with the same reward for every friend that a member brings. */
export interface RecommendActivity {
  start_time: number
  end_time: number
  /** Empty where there is nothing to say. */
  remark: string
  /** The kinds of reward. Of the amounts below only these count. */
  type?: FriendReward[]
  balance: MoneyText
  point: number | string
  /** Ids, separated by commas. */
  coupon?: string
  /** How many friends earn something; 0 for any number. */
  max_fetch: number
}

/** A friend, and the member's reward for bringing them. */
export interface RecommendRecord {
  source_member_nickname: string
  headimg: string
  create_time: number
  balance: MoneyText
  point: number | string
  coupon_num: number
}

/** One reward for bringing several friends. */
export interface InviteActivity {
  activity_name: string
  /** Empty where there is nothing to say. */
  remark: string
  /** A path, or a whole address. */
  reward_image: string
  reward_name: string
  start_time: number
  end_time: number
  /** Percent. */
  progress?: number
  can_claim: boolean
  claimed: boolean
  invite_list?: { invitee_headimg: string }[]
}

export interface InvitingEndpoints {
  /** Nothing while no activity is running. */
  '/memberrecommend/api/memberrecommend/info': { answer: RecommendActivity | null }
  '/memberrecommend/api/memberrecommend/lists': { asked: PageFields, answer: { list: RecommendRecord[], count?: number, page_count: number } }
  '/memberrecommend/api/memberrecommend/poster': { asked: PosterFields, answer: { path: string } }
  /** Nothing while no activity is running. */
  '/inviteactivity/api/invite/info': { answer: InviteActivity | null }
  '/inviteactivity/api/invite/claim': { asked: NoFields, answer: null }
}
