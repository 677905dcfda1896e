/**
 * Whether a page shows its button back to the top: only for a moment when the member scrolls up, so that it doesn't cover what
 * they may want to tap.
 */
import { onScopeDispose, ref, watch } from 'vue'
import { usePage } from '@/shell/page'

const FAR = 600
const MOMENT = 2500

export function useWayUp() {
  const page = usePage()
  const offered = ref(false)
  let rest: ReturnType<typeof setTimeout> | undefined
  watch(() => page.scrollTop, (now, before) => {
    clearTimeout(rest)
    offered.value = now > FAR && now < before
    if (offered.value) rest = setTimeout(() => (offered.value = false), MOMENT)
  })
  onScopeDispose(() => clearTimeout(rest))
  return offered
}
