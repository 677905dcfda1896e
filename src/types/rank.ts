import type { Member } from './member'

export type RankPeriod = 'day' | 'week' | 'month' | 'total'

/** An escort among those of his game who took the most orders. */
export interface RankedEscort {
  /** From 1. */
  rank: number
  /** His member id. */
  dailian_id: number
  /** The skill that can be ordered from him; 0 when there is none. */
  goods_id?: number
  /** Image path or full address; may be empty. */
  avatar: string
  nickname: string
  sex?: Member['sex']
  /** 0 when he doesn't tell. */
  age: number
  /** Orders that he has taken in the period; how many of them are completed, and how many still run. */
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
