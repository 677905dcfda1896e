// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { openLogin } from '@/common/login/session'
import { redirectTo } from '@/common/page/navigation'
import { getStorage, setStorage } from '@/shell/phone/storage'
import { setComponentRefresh, store } from '@/store/state'
import { placeOnPage } from '@/testing/openPage'
import { logIn, logOut, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import DiyMemberInfo from './DiyMemberInfo.vue'

vi.mock('@/common/page/navigation', async load => ({ ...await load<object>(), redirectTo: vi.fn() }))
vi.mock('@/common/login/session', async load => ({ ...await load<object>(), openLogin: vi.fn() }))

let shop: ScriptedShop
const record = { member_id: 7, status: 1, member_type: 0, balance: '10.50', balance_money: '2.00', point: '120.00' }
beforeEach(() => {
  vi.clearAllMocks()
  shop = scriptShop()
  shop.answers['/api/member/info'] = () => record
  shop.answers['/api/config/init'] = () => ({})
  logOut()
  setStorage('registerIdentity', 'user')
})

async function show(style = 1) {
  const { view } = placeOnPage(DiyMemberInfo, { props: { value: { componentName: 'MemberInfo', style } } }, { route: 'pages_tool/index/index' })
  await flushPromises()
  return view
}
const sums = (view: Awaited<ReturnType<typeof show>>) => view.findAll('.member-accounts b').map(sum => sum.text())

test('a fresh record is shown at once, and the number of coupons stays until another one comes', async () => {
  const counts = shop.hold('/coupon/api/coupon/num')
  logIn(7)
  const view = await show()
  expect(sums(view)).toEqual(['12.50', '120', '--'])
  counts[0]!(3)
  await flushPromises()
  expect(sums(view)).toEqual(['12.50', '120', '3'])
  shop.answers['/api/member/info'] = () => ({ ...record, point: 90 })
  setComponentRefresh()
  await flushPromises()
  expect(sums(view)).toEqual(['12.50', '90', '3'])
})

test('a guest sees no sums, and a tap on one leads to the login and then to its page', async () => {
  const view = await show(4)
  expect(sums(view)).toEqual(['--', '--', '--'])
  await view.findAll('.member-accounts a')[1]!.trigger('click')
  expect(openLogin).toHaveBeenCalledWith('/pages_tool/member/point')
})

test.each([
  ['', 0, 'user', '/pages_tool/index/index'],
  ['', '0', 'user', '/pages_tool/index/index'],
  ['', 1, 'merchant', '/pages_proxyPlaying/orderGrabbing/orderGrabbing'],
  ['user', 1, 'user', undefined],
])('with the identity "%s" stored, a member of type %o is a %s', async (stored, member_type, identity, page) => {
  setStorage<string>('registerIdentity', stored)
  shop.answers['/api/member/info'] = () => ({ ...record, member_type })
  logIn(7)
  await show()
  expect([getStorage('registerIdentity'), vi.mocked(redirectTo).mock.calls[0]?.[0]]).toEqual([identity, page])
})

test('a member whom the shop no longer knows is logged out', async () => {
  shop.answers['/api/member/info'] = () => null
  logIn(7)
  await show()
  expect([store.token, store.memberInfo]).toEqual(['', null])
})

test('a member without a name is asked for one, but only once', async () => {
  shop.answers['/api/member/info'] = () => ({ ...record, nickname: '微信用户' })
  shop.answers['/api/member/modifynickname'] = () => null
  logIn(7)
  await show()
  const panel = () => document.querySelector('.complete-info')
  const type = (text: string) => {
    const field = panel()!.querySelector('input')!
    field.value = text
    field.dispatchEvent(new Event('input'))
  }
  type('小满')
  panel()!.dispatchEvent(new Event('submit'))
  await flushPromises()
  expect([store.memberInfo?.nickname, store.bottomNavHidden, panel()]).toEqual(['小满', false, null])
  setComponentRefresh()
  await flushPromises()
  expect([store.memberInfo?.nickname, panel()]).toEqual(['微信用户', null])
})
