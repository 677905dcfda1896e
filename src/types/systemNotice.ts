import type { PageFields } from './api'
import type { Flag } from './member'

/** A notice of the shop to one member. */
export interface SystemNoticeItem {
  notice_id: number
  /**
   * "designated_order_remind": a buyer has ordered this escort. "designated_order_refund": this buyer wants a refund, or it was decided.
   * Others are general notices.
   */
  notice_type: string
  title: string
  content: string
  /** Seconds. */
  create_time: number
  is_read: Flag
}

export interface SystemNoticeSummary {
  unread_count?: number
  latest?: SystemNoticeItem | null
}

export interface SystemNoticeEndpoints {
  '/api/systemnotice/summary': { answer: SystemNoticeSummary }
  /** The newest first. */
  '/api/systemnotice/lists': { asked: PageFields, answer: { list: SystemNoticeItem[], page_count?: number } }
  /** A `notice_id` of 0 marks all of them. */
  '/api/systemnotice/markRead': { asked: { notice_id: number }, answer: null }
}
