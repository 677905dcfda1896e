import { onScopeDispose, watch } from 'vue'
import { getScreenBrightness, setScreenBrightness } from '@/shell/phone/brightness'
import { useInSight } from '@/shell/page'
import { store } from '@/store/state'

/** The screen is as bright as it can be while a member sees the page. Whoever leaves, however soon, gets his own brightness back. */
export function useFullBrightness(): void {
  const inSight = useInSight()
  let own: number | undefined
  let turn = 0
  const set = (brightness: number) => void setScreenBrightness(brightness).catch(() => {})

  function restore(): void {
    turn++
    if (own !== undefined) set(own)
    own = undefined
  }

  // `sync`, since a page that ends runs no later callback.
  watch(() => inSight.value && store.token !== '', async isSeen => {
    restore()
    if (!isSeen) return
    const mine = turn
    const brightness = await getScreenBrightness().catch(() => undefined)
    if (brightness === undefined || mine !== turn) return
    own = brightness
    set(1)
  }, { immediate: true, flush: 'sync' })
  onScopeDispose(restore)
}
