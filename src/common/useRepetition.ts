import { watchEffect } from 'vue'
import { useInSight } from '@/shell/page'
import { store } from '@/store/state'
import { useBusy } from './useBusy'

/**
 * Repeats `load` every `wait` milliseconds, for news that the shop doesn't push: while the member sees the page, and `isDue`.
 * Pages load when they are shown, so the first time comes after one wait.
 */
export function useRepetition(load: () => unknown, wait: number, isDue = () => true): void {
  const inSight = useInSight()
  // On a slow network a load that is due again would overtake the one before, and none would ever arrive.
  const { once } = useBusy()
  watchEffect(onCleanup => {
    if (!inSight.value) return
    const timer = setInterval(() => store.token && isDue() && once(async () => load()), wait)
    onCleanup(() => clearInterval(timer))
  })
}
