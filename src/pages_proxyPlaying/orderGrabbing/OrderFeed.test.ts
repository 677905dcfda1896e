// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { redirectTo } from '@/common/page/navigation'
import { placeOnPage } from '@/testing/openPage'
import { logIn, logOut } from '@/testing/scriptedShop'
import OrderFeed from './OrderFeed.vue'
import type { OrderHall } from './useOrderHall'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('the orders stay in place while a finger is down, until its tap has arrived', async () => {
  const hall = reactive({ orders: [{ order_id: 1 }, { order_id: 2 }], ended: true }) as unknown as OrderHall
  const { view } = placeOnPage(OrderFeed, { props: { hall }, slots: { default: ({ order }: { order: { order_id: number } }) => order.order_id } })
  const shown = () => view.findAll('.order').map(order => order.text())
  await view.trigger('pointerdown')
  hall.orders = hall.orders.slice(1)
  await nextTick()
  await view.trigger('pointerup')
  expect(shown()).toEqual(['1', '2'])
  await vi.advanceTimersByTimeAsync(100)
  expect(shown()).toEqual(['2'])
})

test('a hall without orders says whether there are none, or they failed to load; a guest is led to the login', async () => {
  logIn(7)
  const hall = reactive({ orders: [], failed: false }) as unknown as OrderHall
  const { view } = placeOnPage(OrderFeed, { props: { hall } })
  const words = () => view.get('.state').text()
  expect(words()).toBe('星际信号未检测到新订单...')
  Object.assign(hall, { failed: true })
  await nextTick()
  expect(words()).toBe('加载订单失败 重新加载')
  logOut()
  await nextTick()
  expect(words()).toBe('登录后查看 去登录')
  await view.get('button').trigger('click')
  expect(redirectTo).toHaveBeenCalledExactlyOnceWith('/pages_tool/login/login', expect.anything())
})
