// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { leaveForAddress, redirectTo } from '@/common/page/navigation'
import { openPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { usePayPassword } from './usePayPassword'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), leaveForAddress: vi.fn(), redirectTo: vi.fn() }))

const back = '/pages_promotion/presale/payment?id=3'
let shop: ScriptedShop
beforeEach(() => {
  vi.clearAllMocks()
  shop = scriptShop()
  shop.answers['/api/member/paypwdcode'] = () => ({ key: 'k' })
  shop.answers['/api/member/verifypaypwdcode'] = ({ code }) => code === '1234' ? null : refuse('动态码错误')
  shop.answers['/api/member/modifypaypassword'] = () => null
  logIn(1)
})

async function open(...entries: string[]) {
  const { used: form } = openPage(() => usePayPassword('13800010001'), { query: { back } })
  await flushPromises()
  const enter = async (typed: string) => {
    form.typed = typed
    void form.confirm()
    await flushPromises()
  }
  for (const entry of entries) await enter(entry)
  return { form, enter }
}

test.each([
  ['three digits of the code', ['123'], 0, '123', []],
  ['a wrong code', ['9999'], 0, '9999', ['动态码错误']],
  ['five digits of the password', ['1234', '12345'], 1, '12345', []],
  ['two different passwords', ['1234', '111111', '222222'], 1, '', ['两次输入的密码不一致']],
])('after %s the password isn\'t set', async (_, entries, step, typed, toasts) => {
  const { form } = await open(...entries)
  expect([form.step, form.typed, shop.toasts, shop.count('/api/member/modifypaypassword')]).toEqual([step, typed, toasts, 0])
})

test('the new password is sent to the shop once, and the member returns to the page before', async () => {
  vi.useFakeTimers()
  const { enter } = await open('1234', '112233', '112233')
  await enter('112233')
  expect(shop.sent('/api/member/modifypaypassword')).toMatchObject([{ key: 'k', code: '1234', password: '112233' }])
  await vi.advanceTimersByTimeAsync(2000)
  expect(vi.mocked(leaveForAddress).mock.calls).toEqual([[back]])
  vi.useRealTimers()
})

test('after a refusal the member types the password anew, and the code too if it is no longer valid', async () => {
  shop.answers['/api/member/modifypaypassword'] = () => refuse('密码过于简单')
  const { form, enter } = await open('1234', '111111', '111111')
  expect([form.step, shop.toasts]).toEqual([1, ['密码过于简单']])
  await enter('111111')
  shop.answers['/api/member/verifypaypwdcode'] = () => refuse()
  await enter('111111')
  expect([form.step, form.proof.key, form.sms.waiting]).toEqual([0, '', false])
})

test.each([
  ['has used the code up, so the member reads that the password may be set', () => refuse(), 0, ['没有收到结果，新密码可能已生效']],
  ['has left the code valid, so the member can send the password again', () => null, 2, []],
])('a request without an answer %s', async (_, verify, step, toasts) => {
  delete shop.answers['/api/member/modifypaypassword']
  const { form, enter } = await open('1234', '111111')
  shop.answers['/api/member/verifypaypwdcode'] = verify
  await enter('111111')
  expect([form.step, shop.toasts.slice(1)]).toEqual([step, toasts])
})

test('a member whose number was bound on another phone gets the code there', async () => {
  shop.answers['/api/member/info'] = () => ({ member_id: 1, status: 1, mobile: '13800010001' })
  const { used: form } = openPage(() => usePayPassword(''))
  await flushPromises()
  expect(form.proof.key).toBe('k')
})

test('a guest who logs in on the way gets one code, when they are back on the page', async () => {
  const { show } = openPage(() => usePayPassword('13800010001'), { shown: false })
  await flushPromises()
  expect(shop.count('/api/member/paypwdcode')).toBe(0)
  show()
  await flushPromises()
  // The member returns from another app.
  show()
  await flushPromises()
  expect(shop.count('/api/member/paypwdcode')).toBe(1)
})

test.each([
  [true, ['/pages_tool/member/info_edit', { action: 'mobile', back: encodeURIComponent(back) }, 'redirectTo'], undefined],
  [false, undefined, [back]],
])('a member without a number is asked to bind one first, and agrees: %s', async (confirm, binding, leaving) => {
  globalThis.shellScript!.showModal = async () => ({ confirm, cancel: !confirm })
  openPage(() => usePayPassword(''), { query: { back } })
  await flushPromises()
  expect([vi.mocked(redirectTo).mock.calls[0], vi.mocked(leaveForAddress).mock.calls[0], shop.count('/api/member/paypwdcode')]).toEqual([binding, leaving, 0])
})

test('a member without a number who opens another page meanwhile is asked to bind one when they are back', async () => {
  globalThis.shellScript!.showModal = async () => ({ confirm: true, cancel: false })
  const answers = shop.hold('/api/member/info')
  const { hide, show } = openPage(() => usePayPassword(''))
  hide()
  answers[0]!({ member_id: 1, status: 1 })
  await flushPromises()
  expect(redirectTo).not.toHaveBeenCalled()
  show()
  answers[1]!({ member_id: 1, status: 1 })
  await flushPromises()
  expect(redirectTo).toHaveBeenCalledOnce()
})
