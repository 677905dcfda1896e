import type { Flag, MoneyText } from './member'

/** A tip that a member has paid to an escort. */
export interface RewardRecord {
  id: number
  gift_name: string
  /** Image path; may be empty. */
  gift_image: string
  member_nickname: string
  /** The escort's share. */
  escort_amount: MoneyText
  /** What the gift costs. */
  price: MoneyText
  /** Seconds. */
  pay_time: number
}

export interface RewardEndpoints {
  /** The tips after `last_time`; with `reset` only where they stand now. */
  '/api/reward/remindCheck': {
    asked: { last_time: number, limit?: number, reset?: Flag }
    answer: { list?: RewardRecord[], max_time?: number }
  }
}
