/** Prizes that members draw from their stored value, and what becomes of them. */
import type { PageFields } from './api'
import type { MoneyText, Word } from './member'

export interface LotteryZone {
  zone_id: number
  zone_name: string
}

export interface LotteryZoneTerms extends LotteryZone {
  /** For each draw. */
  single_price: MoneyText
  /** How many draws can be bought at once: a list, or text with commas or blanks between them. */
  draw_tiers?: (number | string)[] | string
  rules: string
}

/** What can be won, or a field of the wheel without a prize. */
export interface LotteryAward {
  /** 0 without a prize. */
  award_id: number
  award_name: string
  /** Image path, may be empty. */
  award_image: string
  /** "thanks" without a prize. */
  award_type?: Word
  /** Its place on the wheel. Places count from 1, or from 0 when one of the awards has 0. */
  position?: number
}

export interface LotteryZoneInfo {
  zone?: LotteryZoneTerms
  /** Eight awards are the wheel's eight fields in their order. Fewer or more, and those of `award_list`, go by their `position`. */
  awards?: LotteryAward[]
  award_list?: LotteryAward[]
  /** The member's stored value; a guest has none. */
  balance?: MoneyText
}

/** One draw that is paid for, and what it has brought. */
export interface LotteryDraw extends Partial<Omit<LotteryAward, 'award_type'>> {
  /** Missing for a loss. */
  is_win?: boolean
}

/** An earlier draw of the member's own, a loss too. */
interface LotteryRecord {
  /** Seconds. */
  create_time?: number
  nickname: string
  award_name: string
}

/** 0 waits for its exchange, 1 is on its way, 2 has been handed over. */
export type ExchangeStatus = 0 | 1 | 2

export interface LotteryPrizeRecord {
  record_id: number
  award_id: number
  award_name: string
  award_image: string
  zone_name: string
  /** Seconds. */
  create_time: number
  exchange_status: ExchangeStatus
  verify_status: number
  verify_code: string
}

/** What an exchange would bring. */
interface LotteryExchangePreview {
  award_id: number
  award_name: string
  award_image: string
  /** What one prize is worth. */
  award_price: MoneyText
  zone_id: number
  zone_name: string
  num: number
  /** The prizes that the order will take, joined by commas. */
  record_ids: string
}

export interface LotteryExchangeOrderParams {
  /** Joined by commas. */
  record_ids: string
  buyer_message: string
  /** How the member is called in the game, his code and region there. */
  game_name: string
  game_sn: string
  game_region: string
}

export interface LotteryEndpoints {
  '/lotteryzone/api/lottery/zoneList': { answer: LotteryZone[] }
  '/lotteryzone/api/lottery/zoneInfo': { asked: { zone_id: number }, answer: LotteryZoneInfo }
  /** The member's own draws, the newest first; `zone_id` 0 asks for those of all zones. */
  '/lotteryzone/api/lottery/recentRecords': { asked: PageFields & { zone_id: number }, answer: { list?: LotteryRecord[] } }
  '/lotteryzone/api/lottery/balance': { answer: { balance?: MoneyText } }
  /** Pays for the draws and decides them. Where the balance is too low, the refusal's `data` is "NEED_RECHARGE". */
  '/lotteryzone/api/lottery/draw': { asked: { zone_id: number, times: number }, answer: { draws: LotteryDraw[] } | LotteryDraw | null }
  /** `status` 0 asks for what waits, 1 for what is on its way or has been handed over; without it for all. */
  '/lotteryzone/api/lottery/myPrize': { asked: PageFields & { status?: 0 | 1 }, answer: { list?: Partial<LotteryPrizeRecord>[], count?: number } }
  '/lotteryzone/api/lottery/exchangePreview': { asked: { record_ids: string }, answer: Partial<LotteryExchangePreview> }
  /** Makes an order for escorts out of prizes. Sent again, the same prizes answer with the same order. */
  '/lotteryzone/api/lottery/createExchangeOrder': { asked: LotteryExchangeOrderParams, answer: { order_id?: number } | null }
}
