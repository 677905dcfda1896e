import { readonly, ref, watch } from 'vue'
import { store } from '@/store/state'

/** How many chat messages the member has not read; a guest has none. */
export function useUnreadCount() {
  const unread = ref(0)
  watch(() => store.token !== '', async (loggedIn, _, onCleanup) => {
    unread.value = 0
    if (!loggedIn) return
    let leave: (() => void) | undefined
    let gone = false
    onCleanup(() => {
      gone = true
      leave?.()
    })
    const { onUnreadChange } = await import('./imHub')
    if (!gone) leave = onUnreadChange(count => (unread.value = count))
  }, { immediate: true })
  return readonly(unread)
}
