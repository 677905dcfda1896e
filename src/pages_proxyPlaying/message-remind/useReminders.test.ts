// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { stopEscortVoiceRemind } from '@/common/escort/newOrders'
import { openPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { OrderRemindPrefs } from '@/types/member'
import { useReminders } from './useReminders'

const SAVE = '/api/member/setOrderRemindSwitch'
const SAVE_VOICE = '/api/member/setCategoryVoiceRemind'
let shop: ScriptedShop
let switches: Partial<Record<keyof OrderRemindPrefs, number | null>>

beforeEach(() => {
  shop = scriptShop()
  logIn(7)
  switches = { designated_order_remind: 1, escort_order_remind: 1, designated_voice_remind: 0 }
  shop.answers['/api/member/info'] = () => ({ ...switches, category_voice_remind: '{"3":1}' })
  shop.answers['/api/goodscategory/tree'] = () => [{ category_id: 3, category_name: '峰境传说' }, { category_id: 5, category_name: '铁甲竞技场' }]
  shop.answers[SAVE] = fields => {
    for (const name of Object.keys(switches) as (keyof OrderRemindPrefs)[]) if (fields[name]) switches[name] = Number(fields[name])
  }
  shop.answers[SAVE_VOICE] = ({ category_voice_remind }) => ({ category_voice_remind })
  return stopEscortVoiceRemind
})

async function open() {
  const { used } = openPage(useReminders)
  await vi.waitFor(() => expect([shop.count('/api/member/info'), used.voices.length]).toEqual([1, 2]))
  return used
}
const shown = ({ voices }: ReturnType<typeof useReminders>) => voices.map(({ on }) => on)

test('while orders of the hall are off, all games are silent and can\'t be switched on', async () => {
  switches.escort_order_remind = null
  const page = await open()
  await vi.waitFor(() => expect(page.orders).toEqual({ designated_order_remind: 1, escort_order_remind: 0, designated_voice_remind: 0 }))
  expect(shown(page)).toEqual([false, false])
  await page.toggleVoice(5)
  expect([shop.toasts, shop.count(SAVE_VOICE)]).toEqual([['请先开启"护航单提醒"'], 0])

  await Promise.all([page.toggleOrders('escort_order_remind'), page.toggleOrders('designated_order_remind')])
  expect([shop.count(SAVE), switches.escort_order_remind, shown(page)]).toEqual([1, 1, [true, false]])
  await page.toggleVoice(5)
  expect([shop.sent(SAVE_VOICE)[0]?.category_voice_remind, shown(page)]).toEqual(['{"3":1,"5":1}', [true, true]])
})

test.each([
  ['refuses the change', () => refuse('操作太频繁'), '操作太频繁'],
  ['refuses the change without a reason', () => refuse(), '设置失败'],
])('a switch goes back when the shop %s', async (_, answer, toast) => {
  const page = await open()
  shop.answers[SAVE] = shop.answers[SAVE_VOICE] = answer
  for (const name of ['escort_order_remind', 'designated_voice_remind'] as const) await page.toggleOrders(name)
  await page.toggleVoice(3)
  expect([page.orders, shown(page), shop.toasts]).toEqual([switches, [true, false], [toast, toast, toast]])
})

test('a switch whose answer is lost shows the state that the shop has saved', async () => {
  const page = await open()
  delete shop.answers[SAVE]
  await page.toggleOrders('escort_order_remind')
  expect([page.orders.escort_order_remind, shop.toasts.at(-1)]).toEqual([1, '网络异常'])
  shop.answers[SAVE] = () => {
    switches.escort_order_remind = 0
    throw new Error('no answer')
  }
  const told = shop.toasts.length
  await page.toggleOrders('escort_order_remind')
  expect([page.orders.escort_order_remind, shop.toasts.slice(told)]).toEqual([0, []])
})

test('an answer from before a tap doesn\'t undo the tap', async () => {
  const replies = shop.hold('/api/member/info')
  const { used } = openPage(useReminders)
  await vi.waitFor(() => expect(replies).toHaveLength(1))
  const saved = used.toggleOrders('designated_order_remind')
  expect(used.orders.designated_order_remind).toBe(0)
  replies[0]!({ ...switches })
  await saved
  expect([used.orders.designated_order_remind, switches.designated_order_remind]).toEqual([0, 0])
})

test('switches that failed to load are loaded when the network is back', async () => {
  const info = shop.answers['/api/member/info']
  delete shop.answers['/api/member/info']
  const page = await open()
  expect(page.orders.designated_voice_remind).toBe(1)
  shop.answers['/api/member/info'] = info
  window.dispatchEvent(new Event('online'))
  await vi.waitFor(() => expect(page.orders.designated_voice_remind).toBe(0))
})
