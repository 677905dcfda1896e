import { now } from '@/shell/phone/clock'
import { getStorage, removeStorage, setStorage } from '@/shell/phone/storage'
import { lastMemberId, store } from '@/store/state'

interface Note<Work> {
  work: Work
  member_id?: number
  since: number
}

/** Older notes are ignored: by then the member has seen how it ended. */
const HOUR = 3_600_000

/** A stored note of something that a member has begun, such as a payment, and hasn't seen the end of. It outlives the page, and a reload. */
export function begunWork<Work>(key: string) {
  return {
    /** Belongs to the last member, even if their login has just ended. */
    note: (work: Work) => setStorage(key, { work, member_id: lastMemberId(), since: now() } satisfies Note<Work>),
    forget: () => removeStorage(key),
    /** `age` in milliseconds. */
    read() {
      const note = getStorage<Note<Work>>(key)
      const age = note ? now() - note.since : HOUR
      return note && age < HOUR && note.member_id === store.memberInfo?.member_id ? { work: note.work, age } : undefined
    },
  }
}
