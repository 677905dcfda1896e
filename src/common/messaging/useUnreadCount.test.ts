// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import { refreshUnread, resetIM } from './imHub'
import { useUnreadCount } from './useUnreadCount'

afterEach(resetIM)

test('the next page shows the unread count at once, and soon without messages that the member has read on another phone', async () => {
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
  expect(next.value).toBe(1)
  await vi.waitFor(() => expect([unread.value, next.value]).toEqual([0, 0]))
})
