// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { stopEscortVoiceRemind } from '@/common/escort/newOrders'
import { refreshUnread, stopIM } from '@/common/messaging/imHub'
import { openPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { ImSession } from '@/types/messaging'
import { markNoticesRead } from './noticesRead'
import { useMessageCentre } from './useMessageCentre'

const LIST = '/api/chat/sessionList'
const READ = '/api/chat/markRead'
let shop: ScriptedShop
let unreadOf: Map<number, number>

const session = (to_member_id: number): ImSession => ({
  session_id: to_member_id + 1, to_member_id, is_platform: to_member_id ? 0 : 1, peer_name: `会员${to_member_id}`, peer_avatar: '', peer_online: 0, peer_type: 0,
  last_message: '在吗', last_time: 1, unread_count: unreadOf.get(to_member_id) ?? 0,
})

beforeEach(() => {
  shop = scriptShop()
  logIn(7)
  unreadOf = new Map()
  shop.answers[LIST] = ({ page }) => {
    const all = Array.from({ length: 45 }, (_, id) => session(id))
    return { list: all.slice((Number(page) - 1) * 20, Number(page) * 20), page_count: 3 }
  }
  shop.answers['/api/chat/unread'] = () => ({ unread: [...unreadOf.values()].reduce((sum, count) => sum + count, 0) })
  shop.answers['/api/systemnotice/summary'] = () => ({ unread_count: 2 })
})
afterEach(() => {
  stopIM()
  stopEscortVoiceRemind()
})

async function open() {
  const page = openPage(useMessageCentre, { route: 'pages_tool/message/index' })
  await vi.waitFor(() => expect(page.used.unread).toBe(unreadOf.size ? 5 : 0))
  return page
}

test('a member who comes back finds the list at once, and the next member sees nothing of it', async () => {
  const first = await open()
  await vi.waitFor(() => expect(first.used.chats).toHaveLength(19))
  first.leave()

  delete shop.answers[LIST]
  const second = openPage(useMessageCentre)
  expect([second.used.chats.length, second.used.ready, second.used.notices?.unread_count]).toEqual([19, true, 2])
  second.leave()
  logIn(8)
  delete shop.answers['/api/systemnotice/summary']
  const { used } = openPage(useMessageCentre)
  expect([used.chats, used.ready, used.notices]).toEqual([[], false, undefined])
})

test('all messages are marked as read, also those that the list hasn\'t loaded, even if a request fails', async () => {
  unreadOf = new Map([[0, 1], [3, 1], [42, 3]])
  const { used } = await open()
  await vi.waitFor(() => expect(used.notices?.unread_count).toBe(2))
  shop.answers[READ] = ({ to_member_id }) => Number(to_member_id) === 3 ? refuse() : void unreadOf.delete(Number(to_member_id))
  await Promise.all([used.readAll(), used.readAll()])
  expect(shop.sent(READ).map(({ to_member_id }) => to_member_id)).toEqual(['0', '3', '42'])
  expect(shop.sent('/api/systemnotice/markRead').map(({ notice_id }) => notice_id)).toEqual(['0'])
  expect([used.unread, used.service?.unread_count, used.chats.find(({ to_member_id }) => to_member_id === 3)?.unread_count]).toEqual([1, 0, 1])
})

test('a message that the member has just read counts as read once the shop knows it', async () => {
  unreadOf = new Map([[3, 5]])
  const { used } = await open()
  const shown = () => [used.chats.find(({ to_member_id }) => to_member_id === 3)?.unread_count, used.notices?.unread_count]
  await vi.waitFor(() => expect(shown()).toEqual([5, 2]))
  unreadOf.clear()
  shop.answers['/api/systemnotice/markRead'] = () => null
  shop.answers['/api/systemnotice/summary'] = () => ({ unread_count: 1 })
  await Promise.all([refreshUnread(), markNoticesRead(9)])
  await vi.waitFor(() => expect(shown()).toEqual([0, 1]))
})
