/** Gifts of the shop to its members on festivals and birthdays. */
import type { Flag, MoneyText, Word } from './member'

export interface Award {
  point: number | string
  /** 0 gives stored value (`balance`), 1 cash that can be withdrawn (`balance_money`). */
  balance_type: Flag
  balance: MoneyText
  balance_money: MoneyText
  coupon_list?: { type: Word, money?: MoneyText, discount?: number | string }[]
}

export interface FestivalGift {
  /** 1 when it is due to this member now. */
  flag: Flag
  festival_id: number
  activity_name: string
  remark: string
  /** `award_type` names the awards that are given; without it there are none. */
  award_list?: Award & { award_type?: string[] }
}

export interface BirthdayGift extends Award {
  flag: Flag
  id: number
  blessing_content: string
}

export interface GiftEndpoints {
  '/scenefestival/api/config/config': { answer: FestivalGift[] | null }
  '/scenefestival/api/config/receive': { asked: { festival_id: number }, answer: null }
  '/birthdaygift/api/Config/config': { answer: BirthdayGift | null }
  '/birthdaygift/api/Config/receive': { asked: { id: number }, answer: null }
}
