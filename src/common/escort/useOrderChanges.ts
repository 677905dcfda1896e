import { watchEffect } from 'vue'
import { useInSight } from '@/shell/page'
import { store } from '@/store/state'
import { useLateChanges } from '../order/outcome'
import { useBusy } from '../useBusy'

const AGAIN = 25_000

/**
 * For pages of escorts that show orders, or what they have earned: an order that its buyer calls off, or another escort takes,
 * doesn't stay on the screen as it was. Not every shop writes to the escort then, so `load` also runs by the clock while he looks.
 */
export function useOrderChanges(load: () => unknown): void {
  const inSight = useInSight()
  // On a slow network a load that is due again would overtake the one before, and none would ever arrive.
  const { once } = useBusy()
  useLateChanges(load)
  watchEffect(onCleanup => {
    if (!inSight.value) return
    const timer = setInterval(() => store.token && once(async () => load()), AGAIN)
    onCleanup(() => clearInterval(timer))
  })
}
