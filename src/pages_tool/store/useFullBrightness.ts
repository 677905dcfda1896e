import { onScopeDispose, watch } from 'vue'
import { useStage } from '@/common/useStage'
import { getScreenBrightness, setScreenBrightness } from '@/shell/phone/brightness'
import { useInSight } from '@/shell/page'
import { store } from '@/store/state'

/** The screen is as bright as it can be while a member sees the page. Whoever leaves, however soon, gets his own brightness back. */
export function useFullBrightness(): void {
  const inSight = useInSight()
  let own: number | undefined
  const stage = useStage()
  const set = (brightness: number) => void setScreenBrightness(brightness).catch(() => {})

  function restore(): void {
    stage.end()
    if (own !== undefined) set(own)
    own = undefined
  }

  // `sync`, since a page that ends runs no later callback.
  watch(() => inSight.value && store.token !== '', isSeen => {
    restore()
    if (isSeen) void stage.begin(async still => {
      own = await still(getScreenBrightness().catch(() => undefined))
      if (own !== undefined) set(1)
    })
  }, { immediate: true, flush: 'sync' })
  onScopeDispose(restore)
}
