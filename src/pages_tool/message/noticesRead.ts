/** The message centre counts the notices that are unread, also when the shop hears of a read one only after he is back there. */
import { audience } from '@/common/messaging/background'
import { ask } from '@/common/ask'

const readers = audience<void>()
export const onNoticeRead = readers.join

/** 0 stands for all. */
export async function markNoticesRead(notice_id: number): Promise<void> {
  await ask('/api/systemnotice/markRead', { notice_id })
  readers.tell()
}
