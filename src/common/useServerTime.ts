import { readonly, ref, watch } from 'vue'
import { serverLead, serverTime } from './serverClock'

/** The longest that a timer can wait. */
const LONGEST = 2 ** 31 - 1

/**
 * The server's time as a ref, in seconds. It changes only when `moment` comes, such as the end of a discount. With several
 * moments to wait for, `moment` returns the first one after `now`.
 */
export function useServerTime(moment: (now: number) => number | undefined) {
  const time = ref(serverTime())
  // `time` is only read so that this runs again when it changes. Its value may be older than the server's latest word.
  watch([() => moment(time.value && serverTime()), serverLead], ([end = 0], _, onCleanup) => {
    time.value = serverTime()
    if (end <= time.value) return
    const timer = setTimeout(() => (time.value = serverTime()), Math.min((end - time.value) * 1000, LONGEST))
    onCleanup(() => clearTimeout(timer))
  }, { immediate: true })
  return readonly(time)
}
