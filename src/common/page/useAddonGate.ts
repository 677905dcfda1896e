import { onScopeDispose, ref, watch } from 'vue'
import { usePage } from '@/shell/page'
import { store } from '@/store/state'
import { HOME, redirectTo } from './navigation'
import { showToast } from '../toast'

/** Sends the reader of a page home whose add-on the shop has switched off; `message` names it. */
export function useAddonGate(addon: string, message: string): void {
  const page = usePage()
  const due = ref(false)
  const start = setTimeout(() => (due.value = true), 1000)
  onScopeDispose(() => clearTimeout(start))

  // Until the site configuration has come, nobody knows which add-ons are on. And a page that lies under another one sends nobody away.
  const closed = () => due.value && page.shown && store.initStatus && !store.addonIsExist[addon]
  watch(closed, (isClosed, _, onCleanup) => {
    if (!isClosed) return
    showToast({ title: message, mask: true, duration: 2000 })
    const leave = setTimeout(() => redirectTo(HOME), 2000)
    onCleanup(() => clearTimeout(leave))
  })
}
