import type { PageFields } from './api'
import type { Flag } from './member'

/** What the shop writes to one member. */
export interface SystemNoticeItem {
  notice_id: number
  /** An escort has been ordered, or his buyer wants the money back; any other value is a general notice. */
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
  /** 0 is all of them. */
  '/api/systemnotice/markRead': { asked: { notice_id: number }, answer: null }
}
