import { onBeforeUnmount, onMounted, readonly, ref } from 'vue'

/** How many chat messages the member has not read. */
export function useUnreadCount() {
  const unread = ref(0)
  let leave: (() => void) | undefined
  let gone = false
  onMounted(async () => {
    const { onUnreadChange } = await import('./imHub')
    if (!gone) leave = onUnreadChange(count => (unread.value = count))
  })
  onBeforeUnmount(() => {
    gone = true
    leave?.()
  })
  return readonly(unread)
}
