import type { PageFields } from './api'
import type { Flag } from './member'

/** What the shop writes to one member. */
export interface SystemNoticeItem {
  notice_id: number
  /**
   * "designated_order_remind": the escort was ordered. "designated_order_refund": his buyer wants a refund, or what became of that.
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
