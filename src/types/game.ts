/** Games in which members spend points on draws. */
import type { PageFields } from './api'
import type { Flag, MoneyText } from './member'

export type GameType = 'turntable' | 'egg' | 'cards'

/** The prize of a draw. `award_type` says which of the fields below it counts. */
interface Prize {
  award_name: string
  /** 1 points, 2 stored value, 3 a coupon, 4 a gift. */
  award_type: number
  point: number
  balance: MoneyText
  /** The coupon's name. */
  relate_name: string
}

/** Without a prize nothing but `is_winning` counts. */
export interface GameDrawResult extends Partial<Prize> {
  is_winning: Flag
  award_id?: number
}

export interface GameWinRecord extends Prize {
  /** Seconds. */
  create_time: number
}

/** One of the eight fields that the wheel's light runs over; `award_id` is -1 for the field without a prize. */
export interface WheelCell {
  award_id: number
  award_name: string
  award_img: string
}

/** Somebody who has won lately. */
export interface Winner {
  member_nick_name?: string
  award_name: string
  /** Seconds. */
  create_time: number
}

export interface GameInfo {
  game_name: string
  /** 0 has yet to begin, 1 runs, anything else is over. */
  status: number
  /** How many draws the member has left. */
  surplus_num: number
  /** The price of one draw; 0 when it is free. */
  points: number
  /** The member levels that may play, joined by commas; 0 for all. */
  level_id: string | number
  level_name: string
  /** 0: `join_frequency` draws in all. Any other value: so many each day. */
  join_type: number
  join_frequency: number
  /** Seconds. */
  start_time: number
  end_time: number
  remark: string
  /** Only a wheel has them. */
  award?: WheelCell[]
  is_show_winner: Flag
  draw_record?: Winner[]
  no_winning_desc: string
}

interface InfoEndpoint { asked: { id: number }, answer: GameInfo }
interface DrawEndpoint { asked: { id: number }, answer: GameDrawResult | null }

export interface GameEndpoints {
  '/turntable/api/turntable/info': InfoEndpoint
  '/turntable/api/turntable/lottery': DrawEndpoint
  '/egg/api/egg/info': InfoEndpoint
  '/egg/api/egg/lottery': DrawEndpoint
  '/cards/api/cards/info': InfoEndpoint
  '/cards/api/cards/lottery': DrawEndpoint
  /** The member's prizes in one game. */
  '/api/game/recordPage': { asked: PageFields & { id: number }, answer: { list: GameWinRecord[], count?: number } }
  /** Null when no game runs. */
  '/api/game/newestgame': { answer: { game_type: GameType, game_id: number } | null }
}
