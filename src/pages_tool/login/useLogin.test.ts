// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { openPage } from '@/testing/openPage'
import { interrupt, logOut, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { beginLogin, completeLogin, firstPages } from '@/common/login/session'
import { getStorage } from '@/shell/phone/storage'
import { opening } from '@/shell/stack'
import { setToken, store } from '@/store/state'
import { useLogin } from './useLogin'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

const LOGIN = '/api/login/login'
let shop: ScriptedShop

function open() {
  const { used: login, hide, show } = openPage(useLogin)
  Object.assign(login.formData, { account: 'user', password: 'secret' })
  return { login, hide, show }
}
const sent = () => shop.sent(LOGIN)
const turn = () => new Promise(resolve => setTimeout(resolve))
/** The jump to the next page begins in the turn after the replies. */
const settle = () => turn().then(turn)

beforeEach(() => {
  vi.mocked(redirectTo).mockClear()
  logOut()
  shop = scriptShop()
  Object.assign(shop.answers, {
    [LOGIN]: () => ({ token: 't' }),
    '/api/member/info': () => ({ member_id: 7, status: 1, member_type: 0 }),
    '/api/captcha/captcha': () => ({ id: 'c1', img: '' }),
  })
})

test.each([
  [0, 'user'], ['', 'user'], [undefined, 'user'], [1, 'merchant'], [2, 'merchant'],
] as const)('a member of type %j is a %s', async (member_type, identity) => {
  shop.answers['/api/member/info'] = () => ({ member_id: 7, status: 1, member_type })
  const { login } = open()
  login.loginM()
  login.loginM()
  await settle()
  expect([sent().length, getStorage('registerIdentity')]).toEqual([1, identity])
  expect(vi.mocked(redirectTo).mock.calls).toEqual([[firstPages[identity], {}, 'reLaunch']])
})

test('a space that the keyboard has added to the account is not sent', async () => {
  const { login } = open()
  login.formData.account = 'user '
  login.loginM()
  await settle()
  expect(sent()).toEqual([expect.objectContaining({ username: 'user' })])
})

test('the login asks for a captcha only when the shop wants one and its picture is there', async () => {
  shop.answers['/api/config/getCaptchaConfig'] = () => ({ shop_reception_login: 1 })
  const { login } = open()
  await login.getCaptchaConfig()
  login.loginM()
  await settle()
  expect(sent()).toEqual([])
  login.captcha.code = '1234'
  login.loginM()
  await settle()
  expect(sent()).toEqual([expect.objectContaining({ username: 'user', password: 'secret', captcha_id: 'c1', captcha_code: '1234' })])

  logOut()
  shop.answers['/api/config/getCaptchaConfig'] = () => ({ shop_reception_login: 0 })
  const free = open().login
  await free.getCaptchaConfig()
  free.loginM()
  await settle()
  expect(sent()[1]).not.toHaveProperty('captcha_id')
})

test('a member who is logged in already is led on, once their identity is known', async () => {
  setToken('t')
  shop.answers['/api/member/info'] = () => ({ member_id: 7, status: 1, member_type: 1 })
  void completeLogin()
  expect(await open().login.checkLoginStatus()).toBe(true)
  await settle()
  expect(vi.mocked(redirectTo).mock.calls).toEqual([[firstPages.merchant, {}, 'reLaunch']])

  logOut()
  setToken('t')
  shop.answers['/api/member/info'] = () => refuse('', -10009)
  expect(await open().login.checkLoginStatus()).toBe(false)
})

test('a member who becomes logged in while the form is open is led on: after a late record, and after leaving a registration', async () => {
  const escort = () => ({ member_id: 7, status: 1, member_type: 1 })
  shop.answers['/api/member/info'] = () => interrupt()
  const { login, hide, show } = open()
  login.loginM()
  await settle()
  expect([store.token, vi.mocked(redirectTo).mock.calls]).toEqual(['t', []])
  shop.answers['/api/member/info'] = escort
  await completeLogin()
  await settle()
  expect(vi.mocked(redirectTo).mock.calls).toEqual([[firstPages.merchant, {}, 'reLaunch']])

  hide()
  logOut()
  void beginLogin('t2')
  show()
  await settle()
  expect(vi.mocked(redirectTo).mock.calls).toHaveLength(2)
})

test('a page that takes long to load after the login is opened once; if it fails, it is opened again when the network is back', async () => {
  vi.useFakeTimers()
  const { login, show } = open()
  login.loginM()
  await vi.advanceTimersByTimeAsync(1000)
  opening.value = true
  await vi.advanceTimersByTimeAsync(10_000)
  const calls = () => vi.mocked(redirectTo).mock.calls.length
  expect(calls()).toBe(1)
  opening.value = false
  show()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(calls()).toBe(2)
  login.loginM()
  await vi.advanceTimersByTimeAsync(1)
  vi.useRealTimers()
  expect([calls(), sent().length]).toEqual([3, 1])
})

test('a member who leaves before the shop has answered stays logged out, and finds a new captcha when they return', async () => {
  const { login, hide } = open()
  login.loginM()
  hide()
  await settle()
  expect([sent().length, store.token, vi.mocked(redirectTo).mock.calls.length]).toEqual([1, '', 0])
  expect(login.captcha.id).toBe('c1')
})
