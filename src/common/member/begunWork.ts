import { now } from '@/shell/phone/clock'
import { getStorage, removeStorage, setStorage } from '@/shell/phone/storage'
import { store } from '@/store/state'

interface Note<Work> {
  work: Work
  member_id?: number
  since: number
}

/** Later than that the member himself has seen what became of it. */
const HOUR = 3_600_000

/** What a member has begun and not seen the end of: it outlives the page. */
export function begunWork<Work>(key: string) {
  const memberId = () => store.memberInfo?.member_id
  return {
    note: (work: Work) => setStorage(key, { work, member_id: memberId(), since: now() } satisfies Note<Work>),
    forget: () => removeStorage(key),
    /** `age` in milliseconds. */
    read() {
      const note = getStorage<Note<Work>>(key)
      const age = note ? now() - note.since : HOUR
      return note && age < HOUR && note.member_id === memberId() ? { work: note.work, age } : undefined
    },
  }
}
