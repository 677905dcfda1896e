// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop } from '@/testing/scriptedShop'
import { leaveFor } from '../page/navigation'
import { useGroupResult } from './useGroupResult'

vi.mock('../page/navigation', async original => ({ ...await original<object>(), leaveFor: vi.fn() }))

beforeEach(() => {
  vi.useFakeTimers()
  logIn(7)
})
afterEach(() => void vi.useRealTimers())

test('the page of a group renews its outcome when the member comes back, and when the group runs out', async () => {
  const shop = scriptShop()
  const path = '/pintuan/api/order/detail'
  const group = { group_id: '8', pintuan_id: '2', sku_name: '台灯', pintuan_num: '3', pintuan_count: '1', group_end_time: Math.floor(Date.now() / 1000) + 60 }
  shop.answers[path] = () => ({ ...group, pintuan_status: '2' })
  const { used: result, page, hide, show } = openPage(() => useGroupResult('pintuan'), { query: { id: '5' } })
  await flushPromises()
  expect([result.outcome, result.hasTime]).toEqual([2, true])
  expect([...page.listeners.share].map(share => share())).toMatchObject([
    { title: '还差2人拼团成功，台灯', path: '/pages_promotion/pintuan/detail?pintuan_id=2&group_id=8&source_member=7' },
  ])
  shop.answers[path] = () => ({ ...group, pintuan_count: '2', pintuan_status: '2' })
  hide()
  show()
  await flushPromises()
  expect(result.outcome).toBe(1)
  shop.answers[path] = () => ({ ...group, pintuan_status: '1' })
  await vi.advanceTimersByTimeAsync(61_000)
  expect([result.outcome, result.hasTime]).toEqual(['很遗憾，拼团失败', false])
})

test('a group that isn\'t the member\'s leads to the member\'s own groups', async () => {
  const shop = scriptShop()
  shop.answers['/pinfan/api/order/detail'] = () => refuse('该拼团不存在')
  openPage(() => useGroupResult('pinfan'), { query: { id: '5' } })
  await vi.advanceTimersByTimeAsync(1100)
  expect([shop.toasts, vi.mocked(leaveFor).mock.calls]).toEqual([['该拼团不存在'], [['/pages_promotion/pinfan/my_rebate']]])
})
