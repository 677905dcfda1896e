import { getStorage, removeStorage, setStorage } from '@/shell/phone/storage'
import { lastMemberId, store } from '@/store/state'
import { serverNow } from '../serverClock'
import { HOUR_IN_MS } from '../values/spans'

interface Note<Work> {
  work: Work
  member_id?: number
  /** Milliseconds since the epoch. */
  since: number
}

/**
 * A stored note of something that a member has begun, such as a payment, and hasn't seen the end of. It outlives the page, and a reload.
 * Notes older than `lasts` milliseconds are ignored: by then the member has seen the end elsewhere.
 */
export function begunWork<Work>(key: string, lasts = HOUR_IN_MS) {
  return {
    /** Belongs to the last member, even if their login has just ended. */
    note: (work: Work) => setStorage(key, { work, member_id: lastMemberId(), since: serverNow() } satisfies Note<Work>),
    forget: () => removeStorage(key),
    /** `age` in milliseconds. */
    read() {
      const note = getStorage<Note<Work>>(key)
      const age = note ? serverNow() - note.since : lasts
      return note && age < lasts && note.member_id === store.memberInfo?.member_id ? { work: note.work, age } : undefined
    },
  }
}
