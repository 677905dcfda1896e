import { onScopeDispose, watch } from 'vue'
import { useStage } from '@/common/useStage'
import { getScreenBrightness, setScreenBrightness } from '@/shell/phone/brightness'
import { useInSight } from '@/shell/page'
import { store } from '@/store/state'

/** Makes the screen as bright as it can be while a member sees the page. When they leave, however soon, their own brightness comes back. */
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

  // `sync`, since no later callback runs once the page has ended.
  watch(() => inSight.value && store.token !== '', isSeen => {
    restore()
    if (isSeen) void stage.begin(async still => {
      own = await still(getScreenBrightness().catch(() => undefined))
      if (own !== undefined) set(1)
    })
  }, { immediate: true, flush: 'sync' })
  onScopeDispose(restore)
}
