// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { getStorage, setStorage } from '@/shell/phone/storage'
import { setAddonIsExist, store } from '@/store/state'
import { placeOnPage } from '@/testing/openPage'
import { logOut, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import QxLogin from './QxLogin.vue'
// Loaded beforehand: the client loads it late, which may take too long on a busy machine.
import './CompleteInfo.vue'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

let shop: ScriptedShop

const newcomer = () => refuse('MEMBER_NOT_EXIST')
const registering = (third_party: number, bind_mobile = 0) => () => ({ value: { third_party, bind_mobile } })

beforeEach(() => {
  vi.mocked(redirectTo).mockClear()
  logOut()
  shop = scriptShop()
  shop.answers['/api/member/info'] = () => ({ member_id: 7, status: 1 })
  shop.answers['/api/captcha/captcha'] = () => ({ id: 'c1', img: '' })
  shop.answers['/api/config/getCaptchaConfig'] = () => ({ shop_reception_login: 1 })
  globalThis.shellScript!.platformLogin = async () => ({ weapp_openid: 'o7' })
})

const place = () => placeOnPage(QxLogin).view
const panel = () => document.querySelector('.complete-info')

function type(placeholder: string, text: string) {
  const field = document.querySelector<HTMLInputElement>(`[placeholder^="${placeholder}"]`)!
  field.value = text
  field.dispatchEvent(new Event('input'))
}
const confirm = () => panel()!.dispatchEvent(new Event('submit'))

test('the login page is told which page the member wanted, even if a later call doesn\'t name it', () => {
  const login = placeOnPage(QxLogin, {}, { route: 'pages_tool/order/detail', query: { order_id: '3' } }).view.vm
  login.open()
  login.open('/pages_tool/order/list?status=all')
  login.open()
  const known = ['/pages_tool/login/login', { back: '%2Fpages_tool%2Forder%2Flist%3Fstatus%3Dall' }]
  expect(vi.mocked(redirectTo).mock.calls).toEqual([['/pages_tool/login/login', { back: '%2Fpages_tool%2Forder%2Fdetail%3Forder_id%3D3' }], known, known])
})

test('a new member whom the platform may not register goes to the login page', async () => {
  shop.answers['/api/login/auth'] = newcomer
  shop.answers['/api/register/config'] = registering(0)
  await place().vm.authLogin({ weapp_openid: 'o7' })
  expect(redirectTo).toHaveBeenCalledWith('/pages_tool/login/login', { back: '%2Fpages_tool%2Fgoods%2Flist' })
  expect(panel()).toBeNull()
})

test('a new member enters a name, is logged in with their inviter\'s number, and sees the reward', async () => {
  shop.answers['/api/login/auth'] = newcomer
  shop.answers['/api/register/config'] = registering(1)
  setStorage<string>('source_member', '12')
  await place().vm.authLogin({ weapp_openid: 'o7' })
  await flushPromises()
  expect(store.bottomNavHidden).toBe(true)

  confirm()
  await flushPromises()
  expect(shop.toasts).toEqual(['请输入昵称'])
  type('请输入昵称', '小满')
  shop.answers['/api/login/auth'] = () => ({ token: 't7', is_register: 1 })
  shop.answers['/memberregister/api/Config/Config'] = () => ({ is_use: 1, value: { point: 10 } })
  setAddonIsExist({ ...store.addonIsExist, memberregister: 1 })
  confirm()
  await flushPromises()
  expect(document.querySelector('.reward-box')?.textContent).toContain('积分奖励')
  expect(shop.sent('/api/login/auth').at(-1)).toMatchObject({ weapp_openid: 'o7', nickName: '小满', source_member: '12' })
  expect(getStorage('authInfo')).not.toHaveProperty('source_member')
  expect([store.token, store.memberInfo?.member_id, store.bottomNavHidden]).toEqual(['t7', 7, false])
})

test('where a mobile number must be bound, the member proves it with a code', async () => {
  shop.answers['/api/register/config'] = registering(1, 1)
  shop.answers['/api/tripartite/mobileCode'] = () => ({ key: 'k1' })
  shop.answers['/api/tripartite/mobile'] = () => ({ token: 't7' })
  setStorage('authInfo', { weapp_openid: 'o7' })
  const login = place().vm
  await login.openCompleteInfoPop()
  await flushPromises()
  const button = document.querySelector<HTMLButtonElement>('.complete-confirm')!
  expect(button.disabled).toBe(true)

  type('请输入昵称', '小满')
  type('请输入手机号', '13800010001')
  await login.sendMobileCode()
  expect(shop.toasts).toEqual(['请输入验证码'])
  type('请输入验证码', '4321')
  await login.sendMobileCode()
  expect(shop.sent('/api/tripartite/mobileCode')).toEqual([expect.objectContaining({ mobile: '13800010001', captcha_id: 'c1', captcha_code: '4321' })])
  await login.sendMobileCode()
  expect(shop.sent('/api/tripartite/mobileCode')).toHaveLength(1)

  type('请输入动态码', '8888')
  confirm()
  await flushPromises()
  expect(shop.sent('/api/tripartite/mobile')).toEqual([expect.objectContaining({ mobile: '13800010001', key: 'k1', code: '8888', weapp_openid: 'o7', nickname: '小满' })])
  expect([store.token, store.bottomNavHidden]).toEqual(['t7', false])
})
