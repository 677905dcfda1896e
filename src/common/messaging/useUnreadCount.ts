import { readonly, ref, watch } from 'vue'
import { onShow } from '@/shell/page'
import { store } from '@/store/state'

/** How many chat messages the member has not read; a guest has none. */
export function useUnreadCount() {
  const unread = ref(0)
  let hub: typeof import('./imHub') | undefined
  /** The shop doesn't push what the member reads on another phone. */
  const check = () => void (unread.value && hub?.refreshUnread())
  watch(() => store.token !== '', async (loggedIn, _, onCleanup) => {
    unread.value = 0
    if (!loggedIn) return
    let leave: (() => void) | undefined
    let gone = false
    onCleanup(() => {
      gone = true
      leave?.()
    })
    hub = await import('./imHub')
    if (!gone) leave = hub.onUnreadChange(count => (unread.value = count))
    check()
  }, { immediate: true })
  onShow(check)
  return readonly(unread)
}
