import { onScopeDispose, ref, watch } from 'vue'
import { usePage } from '@/shell/page'
import { store } from '@/store/state'
import { HOME, redirectTo } from './navigation'
import { showToast } from '../toast'

/** Sends the member home if the shop has switched off the page's add-on. `message` tells them so. */
export function useAddonGate(addon: string, message: string): void {
  const page = usePage()
  const due = ref(false)
  const start = setTimeout(() => (due.value = true), 1000)
  onScopeDispose(() => clearTimeout(start))

  // Only the site configuration tells which add-ons are on, so this waits for it. A page under another one doesn't lead away.
  const closed = () => due.value && page.shown && store.initStatus && !Number(store.addonIsExist[addon])
  watch(closed, (isClosed, _, onCleanup) => {
    if (!isClosed) return
    showToast({ title: message, mask: true, duration: 2000 })
    const leave = setTimeout(() => redirectTo(HOME), 2000)
    onCleanup(() => clearTimeout(leave))
  })
}
