// @vitest-environment happy-dom
import { nextTick } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { refuseLogin, replaceToken, setToken } from '@/store/state'
import { openPage } from '@/testing/openPage'
import { goBack, redirectTo } from '../page/navigation'
import { useLoginGate } from './useLoginGate'

vi.mock('../page/navigation', async original => ({ ...await original<object>(), goBack: vi.fn(), redirectTo: vi.fn() }))
const load = vi.fn()

const open = (route: string) => openPage(() => useLoginGate(load), { route, query: { order_id: '3', note: 'a&b' } })

beforeEach(() => {
  vi.clearAllMocks()
  setToken('')
})

test.each([
  ['pages_tool/order/detail', 1],
  ['pages_tool/goods/cart', 0],
])('a guest on %s is sent to the login once', (route, timesBack) => {
  const { show } = open(route)
  const back = encodeURIComponent(`/${route}?order_id=3&note=a%26b`)
  expect(vi.mocked(redirectTo).mock.calls).toEqual([['/pages_tool/login/login', { back }]])
  show()
  expect([vi.mocked(redirectTo).mock.calls.length, vi.mocked(goBack).mock.calls.length, load.mock.calls.length]).toEqual([1, timesBack, 0])
})

test('the page loads when a guest logs in on it, and when a member comes back to it with another login', async () => {
  const { show, hide } = open('pages_tool/order/detail')
  setToken('t')
  await nextTick()
  expect(load).toHaveBeenCalledTimes(1)
  replaceToken('t2')
  await nextTick()
  expect(load).toHaveBeenCalledTimes(1)

  setToken('')
  hide()
  await nextTick()
  setToken('other')
  await nextTick()
  expect(load).toHaveBeenCalledTimes(1)
  show()
  expect([load.mock.calls.length, vi.mocked(goBack).mock.calls.length]).toEqual([2, 0])
})

test('a guest who declines the login on a page finds the page below as it was', () => {
  setToken('t')
  const below = open('pages_tool/order/list')
  below.hide()
  setToken('')
  const above = open('pages_tool/order/detail')
  above.show()
  below.show()
  expect([vi.mocked(redirectTo).mock.calls.length, vi.mocked(goBack).mock.calls.length]).toEqual([1, 1])
})

test('a member whose login ends on the page can log in again from there, at once or when they try to go on', async () => {
  const answers = [false, true]
  const showModal = vi.fn(async () => ({ confirm: answers.shift() }))
  globalThis.shellScript = { showModal }
  setToken('t')
  const { show } = open('pages_tool/order/detail')
  refuseLogin()
  await vi.waitFor(() => expect(showModal).toHaveBeenCalledTimes(1))
  await nextTick()
  expect(redirectTo).not.toHaveBeenCalled()
  refuseLogin()
  await vi.waitFor(() => expect(redirectTo).toHaveBeenCalledTimes(1))
  // The member comes back without a login.
  show()
  expect([vi.mocked(redirectTo).mock.calls.length, vi.mocked(goBack).mock.calls.length]).toEqual([1, 1])
})
