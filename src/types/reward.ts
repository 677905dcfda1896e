import type { MoneyText } from './member'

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
