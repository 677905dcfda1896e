// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { placeOnPage } from '@/testing/openPage'
import OrderFeed from './OrderFeed.vue'
import type { OrderHall } from './useOrderHall'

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
