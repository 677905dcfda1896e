// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import SignInPage from './signin.vue'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 4, 6, 23, 59, 30) }))
afterEach(() => void vi.useRealTimers())

test('who waits for midnight can sign in then', async () => {
  const shop = scriptShop()
  logIn(7)
  const signed = new Date().getDate()
  Object.assign(shop.answers, {
    '/api/membersignin/getSignStatus': () => ({ is_use: 1 }), '/api/membersignin/award': () => ({ cycle: 7, reward: [] }),
    '/api/membersignin/issign': () => Number(new Date().getDate() === signed),
  })
  const { view } = placeOnPage(SignInPage)
  await flushPromises()
  expect(view.get('.sign-card button').text()).toBe('已签到')
  await vi.advanceTimersByTimeAsync(31_000)
  expect(view.get('.sign-card button').text()).toBe('签到')
})
