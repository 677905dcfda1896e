import { nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
// Loaded beforehand, since that takes long on a busy machine.
import '../escort/tips'
import '../escort/newOrders'
import { attendEachLogin, attendMember } from './memberServices'
import { logIn, logOut, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'

let shop: ScriptedShop
let stopWatching: () => void

beforeEach(() => {
  shop = scriptShop()
  for (const path of ['/api/order/voiceRemindCheck', '/api/reward/remindCheck', '/api/chat/unread', '/api/chat/poll'] as const) shop.answers[path] = () => ({})
  vi.spyOn(console, 'info').mockImplementation(() => {})
  stopWatching = attendEachLogin()
})
afterEach(async () => {
  logOut()
  await nextTick()
  stopWatching()
})

test('messages and reminders begin with a login and end with it', async () => {
  await attendMember()
  expect(shop.asked).toEqual([])

  const spoken: string[] = []
  globalThis.shellScript!.speak = (async (text: string) => { spoken.push(text) }) as never
  logIn(7, { category_voice_remind: '{"3":1}' })
  await vi.waitFor(() => expect(shop.sockets).toHaveLength(1))
  shop.sockets[0]!.open()
  shop.sockets[0]!.push({ type: 'escort_new_order', order: { order_id: 1, category_id: 3, category_name: '甲' } })
  expect(spoken).toEqual(['您有新的甲分类订单，请及时接单'])

  logOut()
  await vi.waitFor(() => expect(shop.sockets[0]!.closed).toBe(true))
  logIn(8)
  await vi.waitFor(() => expect(shop.sockets).toHaveLength(2))
  shop.sockets[1]!.open()
  expect(shop.sockets[1]!.sent[0]).toContain('"member_id":8')
})
