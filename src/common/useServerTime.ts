import { readonly, ref, watch } from 'vue'
import { serverLead, serverTime } from './serverClock'

/** The longest that a timer can wait. */
const LONGEST = 2 ** 31 - 1

/**
 * The server's time for what is drawn: it moves on when a moment comes, such as the end of a discount. Both in seconds.
 * Who waits for several moments answers the first after `now`.
 */
export function useServerTime(moment: (now: number) => number | undefined) {
  const time = ref(serverTime())
  // What it read last may be from before the server told its time, or told it anew.
  watch([() => moment(time.value && serverTime()), serverLead], ([end = 0], _, onCleanup) => {
    time.value = serverTime()
    if (end <= time.value) return
    const timer = setTimeout(() => (time.value = serverTime()), Math.min((end - time.value) * 1000, LONGEST))
    onCleanup(() => clearTimeout(timer))
  }, { immediate: true })
  return readonly(time)
}
