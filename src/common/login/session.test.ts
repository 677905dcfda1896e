// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { getStorage, setStorage } from '@/shell/phone/storage'
import { setMemberInfo, setToken, store } from '@/store/state'
import type { Member } from '@/types/member'
import { openPage } from '@/testing/openPage'
import { answerBare, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { openAddress } from '../page/navigation'
import { authLogin, beginLogin, changeMember, completeLogin, firstPages, getMemberInfo, offerLogin, openAfterLogin, renewMember, shareLogin, storeIdentity, type Identity } from './session'

vi.mock('../page/navigation', async original => {
  const navigation = await original<typeof import('../page/navigation')>()
  const openAddress = vi.fn()
  return { ...navigation, openAddress, redirectTo: openAddress }
})

let shop: ScriptedShop
const record = (member_id: number, status = 1) => ({ member_id, status }) as Member

beforeEach(() => {
  setMemberInfo(null)
  shop = scriptShop()
  shop.answers['/api/cart/lists'] = () => []
  shop.answers['/api/config/init'] = () => ({})
})

test('a login loads the member and their cart', async () => {
  shop.answers['/api/member/info'] = () => record(7)
  expect(await beginLogin('t')).toEqual(record(7))
  expect([store.token, store.memberInfo?.member_id, shop.count('/api/cart/lists'), shop.toasts.length]).toEqual(['t', 7, 1, 0])
})

test('a disabled member is told so and stays logged out', async () => {
  shop.answers['/api/member/info'] = () => record(7, 0)
  expect(await beginLogin('t')).toBeUndefined()
  expect([store.token, store.memberInfo, shop.toasts]).toEqual(['', null, ['该账号已被停用']])
})

test('a member whose record does not come is told so and can try again', async () => {
  expect(await beginLogin('t')).toBeUndefined()
  expect([store.token, store.memberInfo, shop.toasts.at(-1)]).toEqual(['t', null, '会员信息获取失败，请重试'])

  shop.answers['/api/member/info'] = () => ({ ...record(7), member_type: 1 })
  await completeLogin()
  expect([store.memberInfo?.member_id, getStorage('registerIdentity'), shop.count('/api/cart/lists')]).toEqual([7, 'merchant', 1])
  await completeLogin()
  expect(shop.count('/api/member/info')).toBe(2)
})

test.each([
  ['accepted', () => null, '阿星'],
  ['refused', () => refuse('昵称不可用'), '旧名'],
  ['accepted after another member has logged in', () => {
    setToken('other')
    setMemberInfo({ ...record(8), nickname: '旧名' })
  }, '旧名'],
])('a change of name that is %s leaves the right name on their record', async (_, answer, name) => {
  setToken('t')
  setMemberInfo({ ...record(7), nickname: '旧名' })
  shop.answers['/api/member/modifynickname'] = answer
  await changeMember('/api/member/modifynickname', { nickname: '阿星' })
  expect(store.memberInfo?.nickname).toBe(name)
})

const goods = '/pages_tool/goods/detail?goods_id=5&note=a%26b'
test.each<[Identity, string, string[]]>([
  ['user', '', [firstPages.user]],
  ['user', goods, [firstPages.user, goods]],
  ['user', '/pages/order/detail?order_id=3', [firstPages.user, '/pages_tool/order/detail?order_id=3']],
  ['user', '/pages/goods/cart', ['/pages_tool/goods/cart']],
  ['user', 'https://elsewhere.example/', [firstPages.user]],
  ['merchant', firstPages.merchant, [firstPages.merchant]],
  ['merchant', goods, [firstPages.merchant, goods]],
  ['merchant', '/pages_tool/member/index', [firstPages.merchant]],
  ['merchant', '/pages_tool/message/index', ['/pages_tool/message/index']],
  ['user', firstPages.merchant, [firstPages.user]],
])('after the login of a %s for "%s" these pages are open: %j', (identity, back, pages) => {
  vi.mocked(openAddress).mockClear()
  setToken('t')
  storeIdentity(identity)
  openAfterLogin(back)
  expect(vi.mocked(openAddress).mock.calls.map(([address]) => address)).toEqual(pages)
  expect(vi.mocked(openAddress).mock.calls[0]![2]).toBe('reLaunch')
})

test.each([
  ['has been accepted as an escort', 'user', 1, 'merchant', [firstPages.merchant]],
  ['is an escort no more', 'merchant', 0, 'user', [firstPages.user]],
  ['has kept their role', 'merchant', 1, 'merchant', []],
] as const)('a member who %s goes on in the right place', async (_, served, member_type, identity, pages) => {
  vi.mocked(openAddress).mockClear()
  shop.answers['/api/member/info'] = () => ({ ...record(7), member_type })
  setToken('t')
  storeIdentity(served)
  await renewMember()
  expect(vi.mocked(openAddress).mock.calls.map(([address]) => address)).toEqual(pages)
  expect(getStorage('registerIdentity')).toBe(identity)
})

test('a member whom the shop no longer knows is logged out, and leaves the next one no searches', async () => {
  shop.answers['/api/member/info'] = () => null
  setToken('t')
  setMemberInfo(record(7))
  storeIdentity('merchant')
  setStorage('search', ['耳机'])
  await renewMember()
  expect([store.token, store.memberInfo, getStorage('registerIdentity'), getStorage('search')]).toEqual(['', null, '', ''])
})

test('the offer of a login closes when another page opens', async () => {
  globalThis.shellScript!.showModal = ({ until }: { until: Promise<unknown> }) => until.then(() => ({ confirm: false }))
  openPage(() => {})
  const accepted = offerLogin()
  openPage(() => {}, { id: 'next' })
  expect(await accepted).toBe(false)
})

test('another tab\'s changes to the login count here too', () => {
  const restart = vi.fn()
  globalThis.shellScript!.restart = restart
  shareLogin()
  const elsewhere = (key: string, value: unknown) => {
    setStorage(key, value)
    window.dispatchEvent(new StorageEvent('storage', { key }))
  }
  setToken('t')
  setMemberInfo(record(7))
  elsewhere('token', 'renewed')
  expect([store.token, restart.mock.calls.length]).toEqual(['renewed', 0])
  elsewhere('memberInfo', record(8))
  expect([store.token, restart.mock.calls.length]).toEqual(['', 1])
})

test('a client that the browser restores on a step back leaves the login of a newer member alone', async () => {
  const restart = vi.fn()
  globalThis.shellScript!.restart = restart
  shareLogin()
  setToken('of 7')
  setMemberInfo(record(7))
  let answer = () => {}
  shop.answers['/api/member/info'] = async () => {
    await new Promise<void>(resolve => (answer = resolve))
    answerBare({ code: 0, refreshtoken: 'newer one of 7', data: record(7) })
  }
  const late = getMemberInfo()
  setStorage('token', 'of 8')
  setStorage('memberInfo', record(8))

  window.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
  answer()
  await late
  expect([store.token, restart.mock.calls.length > 0]).toEqual(['', true])
  expect([getStorage('token'), getStorage('memberInfo')]).toEqual(['of 8', record(8)])
})

test('a record that was asked for in an earlier login changes nothing', async () => {
  const replies = shop.hold('/api/member/info')
  setToken('first')
  const late = getMemberInfo()
  setToken('second')
  const present = getMemberInfo()
  await vi.waitFor(() => expect(replies).toHaveLength(2))
  replies[1]!(record(8))
  await present
  replies[0]!(record(7, 0))
  expect(await late).toBeUndefined()
  expect([store.token, store.memberInfo?.member_id]).toEqual(['second', 8])
})

test.each([
  [undefined, '/api/login/auth'],
  ['authOnlyLogin', '/api/login/authonlylogin'],
] as const)('a platform account logs in as kind %s, and its inviter is sent but not stored with it', async (kind, path) => {
  setStorage('source_member', 5)
  shop.answers[path] = () => ({ token: 't' })
  shop.answers['/api/member/info'] = () => record(7)
  await authLogin({ weapp_openid: 'o' }, kind)
  expect(shop.asked[0]!.fields).toMatchObject({ weapp_openid: 'o', source_member: '5' })
  expect([store.token, getStorage('authInfo')]).toEqual(['t', { weapp_openid: 'o' }])
})

test('a record that was asked for before a change of name doesn\'t bring the old name back', async () => {
  setToken('t')
  setMemberInfo({ ...record(7), nickname: '旧名' })
  const replies = shop.hold('/api/member/info')
  shop.answers['/api/member/modifynickname'] = () => null
  const late = getMemberInfo()
  await changeMember('/api/member/modifynickname', { nickname: '阿星' })
  replies[0]!({ ...record(7), nickname: '旧名' })
  await late
  expect(store.memberInfo?.nickname).toBe('阿星')
})

test('of two records the one that was asked for later stays', async () => {
  const replies = shop.hold('/api/member/info')
  setToken('t')
  const both = [getMemberInfo(), getMemberInfo()]
  await vi.waitFor(() => expect(replies).toHaveLength(2))
  replies[1]!({ ...record(7), nickname: '新名' })
  await both[1]
  replies[0]!({ ...record(7), nickname: '旧名' })
  await both[0]
  expect(store.memberInfo?.nickname).toBe('新名')
})
