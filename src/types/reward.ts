import type { PageFields } from './api'
import type { Flag, MoneyText } from './member'

/** A tip that a member has paid to an escort. */
export interface RewardRecord {
  id?: number
  gift_name: string
  /** Image path; may be empty. */
  gift_image: string
  member_nickname: string
  /** The escort's share. */
  escort_amount?: MoneyText
  /** The price of the gift. */
  price: MoneyText
  /** Seconds. */
  pay_time: number
}

/** A gift that members can tip an escort with. */
export interface RewardGift {
  id: number
  name: string
  price: MoneyText
  /** Image path; may be empty. */
  image: string
}

export interface RewardEndpoints {
  /** The sums are those of all pages. */
  '/api/reward/incomeList': {
    asked: PageFields
    answer: { list?: RewardRecord[], total_amount?: MoneyText, today_amount?: MoneyText, total_count?: number }
  }
  '/api/reward/giftList': { answer: RewardGift[] }
  /** `goods_id` is the escort's skill from whose page the tip is given. */
  '/api/reward/create': {
    asked: { gift_id: number, escort_member_id: number, goods_id: number }
    answer: { out_trade_no?: string, order_no: string }
  }
  /** The tips after `last_time`. With `reset` none of them, only the `max_time` from which the next call goes on. */
  '/api/reward/remindCheck': {
    asked: { last_time: number, limit?: number, reset?: Flag }
    answer: { list?: RewardRecord[], max_time?: number }
  }
}
