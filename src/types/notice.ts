import type { PageFields } from './api'
import type { Flag } from './member'

/** A notice of the shop as lists show it. */
export interface NoticeSummary {
  id: number
  title: string
  /** 1 when it stands above the others. */
  is_top: Flag
  /** In seconds. */
  create_time: number
}

export interface NoticePage {
  list: NoticeSummary[]
  count?: number
}

/** A longer text of the shop, such as a notice or an answer of its help pages. */
export interface ShopText {
  title: string
  /** HTML. */
  content: string
  /** In seconds. */
  create_time: number
}

export interface NoticeEndpoints {
  /** `id_arr` asks for exactly these notices, their ids joined by commas. */
  '/api/notice/page': { asked: PageFields & { id_arr?: string }, answer: NoticePage }
  '/api/notice/info': { asked: { id: number }, answer: ShopText }
}
