// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { openPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { ExchangeOrderRecord } from '@/types/pointExchange'
import { redirectTo } from '../page/navigation'
import { openExchange } from './exchangeOrders'
import { useExchangeActions } from './useExchangeActions'

vi.mock('../page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

test.each([
  [1, 42, '/pages_tool/order/detail', 42],
  [1, 0, '/pages_tool/order/detail_point', 7],
  [2, 42, '/pages_tool/order/detail_point', 7],
] as const)('an exchange of type %i with the shop order %i opens %s', (type, relate_order_id, page, order_id) => {
  openExchange({ type, relate_order_id, order_id: 7 })
  expect(redirectTo).toHaveBeenLastCalledWith(page, { order_id })
})

const CLOSE = '/pointexchange/api/order/close'
const INFO = '/pointexchange/api/order/info'
const order = { order_id: 7, type: 1, order_status: 0 } as ExchangeOrderRecord

let shop: ScriptedShop
beforeEach(() => {
  shop = scriptShop()
  logIn(7)
})

test.each([
  ['succeeds', () => (shop.answers[CLOSE] = () => null), '关闭成功', order],
  ['was refused', () => (shop.answers[CLOSE] = () => refuse('订单已支付')), '订单已支付', undefined],
  ['got lost after it was done', () => (shop.answers[INFO] = () => ({ ...order, order_status: -1 })), '关闭成功', order],
  ['got lost on its way there', () => (shop.answers[INFO] = () => order), '网络异常，请稍后再试', undefined],
])('a closing that %s', async (_, prepare, words, closed) => {
  prepare()
  globalThis.shellScript!.showModal = async () => ({ confirm: true, cancel: false })
  const changed = vi.fn()
  await openPage(() => useExchangeActions(changed, ref())).used.close(order)
  expect(shop.toasts).toEqual([words])
  expect(changed).toHaveBeenCalledExactlyOnceWith(closed)
})
