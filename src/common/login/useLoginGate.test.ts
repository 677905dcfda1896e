// @vitest-environment happy-dom
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { nextTick, reactive } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { listeners, pageKey } from '@/shell/page'
import { replaceToken, setToken } from '@/store/state'
import { goBack, redirectTo } from '../page/navigation'
import { useLoginGate } from './useLoginGate'

vi.mock('../page/navigation', async original => ({ ...await original<object>(), goBack: vi.fn(), redirectTo: vi.fn() }))
const load = vi.fn()

function open(route: string) {
  const page = reactive({ route, query: { order_id: '3', note: 'a&b' }, shown: true, listeners: listeners() })
  mount({ setup: () => (useLoginGate(load), () => null) }, { global: { provide: { [pageKey as symbol]: page } } })
  const come = () => {
    page.shown = true
    page.listeners.show.forEach(run => run())
  }
  return { page, come }
}

enableAutoUnmount(afterEach)
beforeEach(() => {
  vi.clearAllMocks()
  setToken('')
})

test.each([
  ['pages_tool/order/detail', 1],
  ['pages_tool/goods/cart', 0],
])('a guest on %s is sent to the login once', (route, timesBack) => {
  const { come } = open(route)
  const back = encodeURIComponent(`/${route}?order_id=3&note=a%26b`)
  expect(vi.mocked(redirectTo).mock.calls).toEqual([['/pages_tool/login/login', { back }]])
  come()
  expect([vi.mocked(redirectTo).mock.calls.length, vi.mocked(goBack).mock.calls.length, load.mock.calls.length]).toEqual([1, timesBack, 0])
})

test('who logs in on the page sees it filled, and who has logged in elsewhere when he returns', async () => {
  const { page, come } = open('pages_tool/order/detail')
  setToken('t')
  await nextTick()
  expect(load).toHaveBeenCalledTimes(1)
  replaceToken('t2')
  await nextTick()
  expect(load).toHaveBeenCalledTimes(1)

  setToken('')
  page.shown = false
  await nextTick()
  setToken('other')
  await nextTick()
  expect(load).toHaveBeenCalledTimes(1)
  come()
  expect([load.mock.calls.length, vi.mocked(goBack).mock.calls.length]).toEqual([2, 0])
})
