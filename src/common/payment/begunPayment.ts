import { now } from '@/shell/clock'
import { getStorage, removeStorage, setStorage } from '@/shell/storage'
import { store } from '@/store/state'
import type { PayInfo } from '@/types/payment'

interface Note {
  bill: PayInfo
  member_id?: number
  since: number
}

/** Later than that the member himself has seen what became of it. */
const HOUR = 3_600_000

/** The payment that a page has begun and not heard the end of: it outlives the page. */
export function begunPayment(route: string) {
  const key = `begunPayment ${route}`
  const memberId = () => store.memberInfo?.member_id
  return {
    note: (bill: PayInfo) => setStorage(key, { bill, member_id: memberId(), since: now() } satisfies Note),
    forget: () => removeStorage(key),
    /** `age` in milliseconds. */
    read() {
      const note = getStorage<Note>(key)
      const age = note ? now() - note.since : HOUR
      return note && age < HOUR && note.member_id === memberId() ? { bill: note.bill, age } : undefined
    },
  }
}
