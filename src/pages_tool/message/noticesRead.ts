/** Tells the message centre when the shop has saved that a notice was read. The member may be back there before that. */
import { audience } from '@/common/messaging/background'
import { ask } from '@/common/ask'

const readers = audience<void>()
export const onNoticeRead = readers.join

/** A `notice_id` of 0 stands for all notices. */
export async function markNoticesRead(notice_id: number): Promise<void> {
  await ask('/api/systemnotice/markRead', { notice_id })
  readers.tell()
}
