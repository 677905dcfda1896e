/** A member's application to have the account deleted: its state, and the page for that state. */
import type { Route } from '@/common/page/pageTable'
import { ask } from '@/common/ask'
import type { CancelApplication } from '@/types/membercancel'

const pages: Record<string, Route> = {
  0: '/pages_tool/member/cancelstatus',
  1: '/pages_tool/member/cancelsuccess',
}

export const applicationPage = (application: CancelApplication | null): Route =>
  application ? pages[application.status] ?? '/pages_tool/member/cancelrefuse' : '/pages_tool/member/cancellation'

/** Null for a member who hasn't applied; undefined when the shop doesn't say. */
export async function readApplication(): Promise<CancelApplication | null | undefined> {
  const reply = await ask('/membercancel/api/membercancel/info')
  return reply.outcome === 'accepted' ? reply.data || null : undefined
}
