import { readonly, ref } from 'vue'
import { ShellFailure } from '@/shell/failure'
import { NO_REASON, showToast } from './toast'

/** The second of two quick taps comes within so many milliseconds. It must not take back what the first one has done. */
export const SECOND_TAP = 400

/** One thing at a time: while `once` has work under way, and for `rest` milliseconds after it, a further tap does nothing. */
export function useBusy(rest = 0) {
  const busy = ref(false)

  async function once<Result>(work: () => Promise<Result>): Promise<Result | undefined> {
    if (busy.value) return undefined
    busy.value = true
    try {
      return await work()
    } catch (failure) {
      // A `ShellFailure` isn't a fault of the client: the phone has refused something, or the member has cancelled it.
      if (!(failure instanceof Error) || failure instanceof ShellFailure) return undefined
      showToast({ title: NO_REASON })
      throw failure
    } finally {
      if (rest) setTimeout(() => (busy.value = false), rest)
      else busy.value = false
    }
  }

  return { busy: readonly(busy), once }
}
