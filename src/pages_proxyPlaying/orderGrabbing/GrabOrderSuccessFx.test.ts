// @vitest-environment happy-dom
import { nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import GrabOrderSuccessFx from './GrabOrderSuccessFx.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

async function celebration() {
  const { vm } = placeOnPage(GrabOrderSuccessFx).view
  await nextTick()
  return { vm, text: () => document.querySelector('.stage')?.textContent?.match(/(?<=抢 单 成 功)(.*)(?=已加入「进行中」· 点击任意处关闭)/)?.[0] }
}

test.each([
  [{ goods_name: '排位上分', game_name: '峰境传说', order_money: '90' }, '排位上分¥90.00'],
  [{ goods_name: '', game_name: '峰境传说', order_money: '面议' }, '峰境传说'],
  [{}, '新订单已锁定¥0.00'],
])('the celebration of the order %o reads "%s"', async (order, words) => {
  const { vm, text } = await celebration()
  vm.show(order)
  await nextTick()
  expect(text()).toBe(words)
})

test('an order that comes during a celebration is celebrated for its full time', async () => {
  const { vm, text } = await celebration()
  vm.show({ goods_name: '一' })
  await vi.advanceTimersByTimeAsync(2000)
  vm.show({ goods_name: '二' })
  await vi.advanceTimersByTimeAsync(3599)
  expect(text()).toContain('二')
  await vi.advanceTimersByTimeAsync(1)
  expect(text()).toBeUndefined()
})
