// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { leaveFor } from '@/common/page/navigation'
import type { FaceCheck } from '@/shell/phone/faceCheck'
import { store } from '@/store/state'
import { openPage } from '@/testing/openPage'
import { interrupt, logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { Member } from '@/types/member'
import { useRealNameAuth } from './useRealNameAuth'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), leaveFor: vi.fn() }))

let shop: ScriptedShop
const faceCheck: FaceCheck = {
  getMetaInfo: async () => 'phone',
  getCertifyId: async () => ({ certifyId: 'c1' }),
  verify: async () => {},
  getAuthResult: async () => ({ authState: 'SUCCESS' }),
}
const recordSays = (is_auth: Member['is_auth']) => (shop.answers['/api/member/info'] = () => ({ member_id: 7, status: 1, is_auth }))

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(leaveFor).mockClear()
  shop = scriptShop()
  shop.answers['/api/member/memberAuth'] = () => null
  recordSays(0)
  logIn(7)
})
afterEach(() => {
  globalThis.tavrinPhone = undefined
  vi.useRealTimers()
})

function fillIn(phone: Partial<FaceCheck> = {}) {
  globalThis.tavrinPhone = { faceCheck: { ...faceCheck, ...phone } }
  const page = openPage(useRealNameAuth)
  Object.assign(page.used.form, { realName: ' 沈知意', idCard: '11010119900307001X', cardFront: 'a.jpg', cardBack: 'b.jpg', isAgree: true })
  return page
}

test('an escort who passes the face check is verified, and is led to their own page', async () => {
  const { used: auth } = fillIn()
  expect(auth.isFormComplete).toBe(true)
  void auth.startFacialAuth()
  void auth.startFacialAuth()
  await vi.advanceTimersByTimeAsync(1500)
  expect(shop.sent('/api/member/memberAuth')).toMatchObject([
    { auth_card_name: ' 沈知意', auth_card_no: '11010119900307001X', auth_card_front: 'a.jpg', auth_card_back: 'b.jpg' },
  ])
  expect([shop.toasts, vi.mocked(leaveFor).mock.calls.length]).toEqual([['实名认证成功！'], 1])
})

test('an escort who leaves before the shop has answered is verified all the same', async () => {
  const { used: auth, hide } = fillIn()
  const waiting = shop.hold('/api/member/memberAuth')
  void auth.startFacialAuth()
  await vi.advanceTimersByTimeAsync(100)
  recordSays(1)
  hide()
  waiting[0]!(null)
  await vi.advanceTimersByTimeAsync(2000)
  expect([store.memberInfo?.is_auth, vi.mocked(leaveFor).mock.calls.length]).toEqual([1, 0])
})

test('an escort who is already verified, here or in another tab, isn\'t checked again', async () => {
  const verify = vi.fn(async () => {})
  const { used: auth, leave } = fillIn({ verify })
  await vi.advanceTimersByTimeAsync(0)
  recordSays(1)
  void auth.startFacialAuth()
  await vi.advanceTimersByTimeAsync(1500)
  leave()
  fillIn({ verify })
  await vi.advanceTimersByTimeAsync(1500)
  expect([vi.mocked(leaveFor).mock.calls.length, verify.mock.calls.length, shop.count('/api/member/memberAuth')]).toEqual([2, 0, 0])
})

test.each<[string, Partial<FaceCheck>, string]>([
  ['can\'t check faces', { getMetaInfo: async () => '' }, '当前设备不支持实人认证'],
  ['begins no check', { getCertifyId: async () => ({}) }, '认证异常，请稍后重试'],
  ['fails before the check', { getCertifyId: async () => { throw new Error('姓名与证件不符') } }, '姓名与证件不符'],
  ['sees the escort give up', { verify: async () => { throw { errMsg: '用户取消' } } }, '认证失败：用户取消'],
  ['sees somebody else', { getAuthResult: async () => ({ authState: 'FAIL' }) }, '实人认证失败，请重试'],
  ['doesn\'t tell the outcome', { getAuthResult: async () => { throw new Error('offline') } }, '认证异常，请稍后重试'],
  ['never answers', { verify: () => new Promise(() => {}), getAuthResult: () => new Promise(() => {}) }, '认证异常，请稍后重试'],
])('if the phone %s, nothing is sent, and the escort can try again', async (_, phone, complaint) => {
  const { used: auth } = fillIn(phone)
  void auth.startFacialAuth()
  await vi.advanceTimersByTimeAsync(150_000)
  expect([shop.toasts, shop.count('/api/member/memberAuth'), auth.busy]).toEqual([[complaint], 0, false])
})

test('an escort whose login has ended is offered a new one before the face check', async () => {
  const getMetaInfo = vi.fn(async () => 'phone')
  const { used: auth } = fillIn({ getMetaInfo })
  const showModal = vi.fn(async () => ({ confirm: false }))
  Object.assign(globalThis.shellScript!, { showModal })
  shop.answers['/api/member/info'] = () => refuse('请先登录', -10009)
  await auth.startFacialAuth()
  expect([showModal.mock.calls.length, getMetaInfo.mock.calls.length]).toEqual([1, 0])
})

test('an escort who goes on to another page isn\'t filmed there', async () => {
  const verify = vi.fn(async () => {})
  const { used: auth, hide } = fillIn({ verify })
  void auth.startFacialAuth()
  hide()
  await vi.advanceTimersByTimeAsync(100)
  expect([verify.mock.calls.length, shop.toasts]).toEqual([0, []])
})

test('when the answer is lost, the escort\'s record tells whether the face check has to be repeated', async () => {
  const verify = vi.fn(async () => {})
  const { used: auth } = fillIn({ verify })
  shop.answers['/api/member/memberAuth'] = () => {
    delete shop.answers['/api/member/info']
    interrupt()
  }
  await auth.startFacialAuth()
  recordSays(0)
  shop.answers['/api/member/memberAuth'] = () => interrupt()
  await auth.startFacialAuth()
  expect([shop.toasts, verify.mock.calls.length]).toEqual([['网络异常，暂时无法确认认证状态，请稍后再试', '网络异常，认证没能提交，请重试'], 2])

  shop.answers['/api/member/info'] = () => refuse()
  await auth.startFacialAuth()
  recordSays(1)
  void auth.startFacialAuth()
  await vi.advanceTimersByTimeAsync(1500)
  expect([shop.toasts.at(-1), verify.mock.calls.length, vi.mocked(leaveFor).mock.calls.length]).toEqual(['实名认证成功！', 2, 1])
})
