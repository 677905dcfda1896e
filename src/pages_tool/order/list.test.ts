// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { serverTime } from '@/common/serverClock'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import { orderStatus } from '@/types/order'
import OrderList from './list.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test.each([
  ['at once', 0, 1, 2],
  ['half a minute later', 30, 61, 3],
  ['minutes later', 200, 361, 4],
])('when an unpaid order runs out of time and the shop closes it %s, the buyer\'s open page shows it closed', async (_, late, seen, requests) => {
  const shop = scriptShop()
  logIn(7)
  const [create_time, auto_close] = [serverTime(), 60]
  shop.answers['/api/order/lists'] = () => {
    const isOpen = serverTime() < create_time + auto_close + late
    const state = isOpen ? { order_status: orderStatus.unpaid, order_status_name: '待付款', action: [{ action: 'orderPay', title: '支付' }] } : { order_status: orderStatus.closed, order_status_name: '已关闭' }
    return { auto_close, list: [{ order_id: 3, order_no: '1', create_time, order_goods: [], ...state }] }
  }
  const { view } = placeOnPage(OrderList)
  await flushPromises()
  expect(view.get('.order-card').text()).toContain('待付款')
  await vi.advanceTimersByTimeAsync((auto_close + seen) * 1000)
  expect(view.get('.order-card').text()).toContain('已关闭')
  await vi.advanceTimersByTimeAsync(3600_000)
  expect(shop.count('/api/order/lists')).toBe(requests)
})
