// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import SignInPage from './signin.vue'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 4, 6, 23, 59, 30) }))
afterEach(() => void vi.useRealTimers())

async function open(issign: () => number) {
  const shop = scriptShop()
  logIn(7, { sign_days_series: 3 })
  Object.assign(shop.answers, {
    '/api/membersignin/getSignStatus': () => ({ is_use: 1 }), '/api/membersignin/award': () => ({ cycle: 7, reward: [] }),
    '/api/membersignin/issign': issign,
  })
  const { view } = placeOnPage(SignInPage)
  await flushPromises()
  return { shop, view }
}

test('a member who waits for midnight can sign in then', async () => {
  const signed = new Date().getDate()
  const { view } = await open(() => Number(new Date().getDate() === signed))
  expect(view.get('.sign-card button').text()).toBe('已签到')
  await vi.advanceTimersByTimeAsync(31_000)
  expect(view.get('.sign-card button').text()).toBe('签到')
})

test('a shop that has never set up signing in doesn\'t offer it', async () => {
  const { shop, view } = await open(() => 0)
  shop.answers['/api/membersignin/getSignStatus'] = () => null
  await vi.advanceTimersByTimeAsync(31_000)
  expect(view.text()).toContain('暂未开启签到奖励')
})

test.each([[1, '已签到', []], [0, '签到', ['网络异常，请稍后再试']]])('after a lost answer the page shows whether the member has signed in (%i)', async (signed, button, toasts) => {
  const { shop, view } = await open(() => 0)
  shop.answers['/api/membersignin/issign'] = () => signed
  shop.toasts.length = 0
  await view.get('.sign-card button').trigger('click')
  await flushPromises()
  expect([view.get('.sign-card button').text(), shop.toasts]).toEqual([button, toasts])
})

test('the page shows as soon as the day and its reward are known', async () => {
  const { shop } = await open(() => 0)
  for (const path of ['/api/membersignin/getSignStatus', '/api/memberaccount/sum', '/api/member/info'] as const) shop.hold(path)
  const { view } = placeOnPage(SignInPage)
  await flushPromises()
  expect(view.text()).toContain('已连续签到3天')
})

test('the reward opens at once, however long the shop takes for the rest of the page', async () => {
  const { shop, view } = await open(() => 0)
  shop.answers['/api/membersignin/signin'] = () => ({ point: 5, growth: 0 })
  shop.answers['/api/membersignin/award'] = () => new Promise(() => {})
  await view.get('.sign-card button').trigger('click')
  await flushPromises()
  expect(document.body.textContent).toContain('恭喜您获得5积分')
  expect(view.get('.sign-card').text()).toMatch(/已连续签到4天.*已签到/)
})
