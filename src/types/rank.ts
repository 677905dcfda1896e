import type { Member } from './member'

export type RankPeriod = 'day' | 'week' | 'month' | 'total'

/** An escort in the ranking of a game, which goes by the number of orders taken. */
export interface RankedEscort {
  /** From 1. */
  rank: number
  /** The escort's member id. */
  dailian_id: number
  /** The escort's skill that can be ordered; 0 when there is none. */
  goods_id?: number
  /** Image path or full address; may be empty. */
  avatar: string
  nickname: string
  sex?: Member['sex']
  /** 0 when the escort doesn't tell. */
  age: number
  /** Orders that the escort has taken in the period. Of these, the completed ones and those that still run. */
  order_count: number
  complete_count: number
  in_progress_count: number
}

export interface RankEndpoints {
  '/api/rank/escort': {
    asked: { category_id: number, period: RankPeriod, limit: number }
    /** The best first. */
    answer: { ranking?: RankedEscort[], category?: { category_id?: number, category_name?: string } }
  }
}
