// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import { refreshUnread, resetIM } from './imHub'
import { useUnreadCount } from './useUnreadCount'

afterEach(resetIM)

test('messages that a member has read on another phone no longer count on the page that is shown next', async () => {
  const shop = scriptShop()
  logIn(7)
  const tell = (unread: number) => (shop.answers['/api/chat/unread'] = () => ({ unread }))
  const { used: unread, show } = openPage(useUnreadCount)
  tell(2)
  await refreshUnread()
  await vi.waitFor(() => expect(unread.value).toBe(2))
  tell(0)
  show()
  await vi.waitFor(() => expect(unread.value).toBe(0))

  tell(1)
  await refreshUnread()
  tell(0)
  const { used: next } = openPage(useUnreadCount)
  await vi.waitFor(() => expect([unread.value, next.value]).toEqual([0, 0]))
})
