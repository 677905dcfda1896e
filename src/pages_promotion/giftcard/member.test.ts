// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { openLogin } from '@/common/login/session'
import { redirectTo } from '@/common/page/navigation'
import { placeOnPage } from '@/testing/openPage'
import { logIn, logOut, scriptShop } from '@/testing/scriptedShop'
import MemberPage from './member.vue'

vi.mock('@/common/page/navigation', async load => ({ ...await load<object>(), redirectTo: vi.fn() }))
vi.mock('@/common/login/session', async load => ({ ...await load<object>(), openLogin: vi.fn() }))

const WALLET = '/pages_promotion/giftcard/list'

beforeEach(() => void scriptShop())

const open = () => {
  const { view } = placeOnPage(MemberPage, {}, { route: 'pages_promotion/giftcard/member' })
  return { view, tap: (words: string) => view.findAll('button').find(button => button.text().includes(words))!.trigger('click') }
}

test('a member can go back from their cards to this page, but not if they came there by the tab', async () => {
  logIn(7)
  const { view, tap } = open()
  await tap('我的卡包')
  expect(redirectTo).toHaveBeenLastCalledWith(WALLET, {}, undefined)
  await view.findAll('.giftcard-tabs button')[1]!.trigger('click')
  expect(redirectTo).toHaveBeenLastCalledWith(WALLET, {}, 'reLaunch')
})

test('a guest logs in first, wherever they want to go', async () => {
  logOut()
  const { view, tap } = open()
  expect(view.text()).not.toContain('收到的卡片')
  for (const [words, route] of [['登录/注册', '/pages_promotion/giftcard/member'], ['购买历史', '/pages_promotion/giftcard/order_list'], ['首页', '/pages_promotion/giftcard/index']]) {
    await tap(words!)
    expect(openLogin).toHaveBeenLastCalledWith(route)
  }
})
