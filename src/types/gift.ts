/** What the shop gives its members on festivals and on their birthday. */
import type { Flag, MoneyText, Word } from './member'

export interface Award {
  point: number | string
  /** 0 is stored value, 1 can be withdrawn; each has an amount of its own. */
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
  /** `award_type` names what is given; without it nothing is. */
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
