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
/** So long a page may still show after the browser was told to load it anew. */
const MOMENT = 2000

/** What a member has begun and not seen the end of: it outlives the page. */
export function begunWork<Work>(key: string) {
  const memberId = () => store.memberInfo?.member_id
  const note = (work: Work, since = now()) => setStorage(key, { work, member_id: memberId(), since } satisfies Note<Work>)
  return {
    note: (work: Work) => note(work),
    forget: () => removeStorage(key),
    /** Once the member sees the end of it. Where a reload is already on its way, he sees it only for a moment: the loaded page still knows of it. */
    forgetSoon() {
      const known = getStorage<Note<Work>>(key)
      if (known) note(known.work, now() - HOUR + MOMENT)
    },
    /** `age` in milliseconds. */
    read() {
      const note = getStorage<Note<Work>>(key)
      const age = note ? now() - note.since : HOUR
      return note && age < HOUR && note.member_id === memberId() ? { work: note.work, age } : undefined
    },
  }
}
