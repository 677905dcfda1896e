import { expect, test } from 'vitest'
import type { Member } from '@/types/member'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

const sms = async () => (await shop.dev<{ code: string }>('sms')).code

test('a number is bound by the code that was sent to it, which is still good after a refused change', async () => {
  const [token, mobile, seen] = [await shop.logIn('newbie'), '13900000000', await shop.captcha()]
  const send = (to: string) => shop.post<{ key: string }>('/api/member/bindmobliecode', { token, mobile: to, ...seen })
  await send(mobile)
  const { data: { key } } = await send(mobile)
  expect(await send('13900000001')).toMatchObject({ code: -1, message: '验证码错误' })
  const code = await sms()
  const bind = (fields: object) => shop.post('/api/member/modifymobile', { token, mobile, key, code, ...fields })
  expect(await bind({ code: 'x' })).toMatchObject({ code: -1 })
  expect(await bind({ mobile: '13800010001' })).toMatchObject({ message: '该手机号已被其他账号绑定' })
  expect(await bind({})).toMatchObject({ code: 0 })
  expect((await shop.post<Member>('/api/member/info', { token })).data.mobile).toBe(mobile)
  // Another phone of the member may not know it yet.
  expect(await send(mobile)).toMatchObject({ code: 0 })
})

test('a code for the payment password is only used up when the password is set', async () => {
  const token = await shop.logIn('user')
  const { data: { key } } = await shop.post<{ key: string }>('/api/member/paypwdcode', { token })
  const proof = { token, key, code: await sms() }
  const codes = []
  for (const [path, password] of [['verifypaypwdcode'], ['modifypaypassword', '12345'], ['modifypaypassword', '123456'], ['verifypaypwdcode']]) {
    codes.push((await shop.post(`/api/member/${path}`, { ...proof, password: password ?? '' })).code)
  }
  expect(codes).toEqual([0, -1, 0, -1])
})

test('a login password is changed with the old one, or set with a code if there is none', async () => {
  const token = await shop.logIn('user')
  const change = async (fields: object) => (await shop.post('/api/member/modifypassword', { token, new_password: 'abc123', ...fields })).code
  expect([await change({ old_password: 'x' }), await change({ old_password: 'demo1234', new_password: '1' }), await change({ old_password: 'demo1234' })])
    .toEqual([-1, -1, 0])
  await shop.dev('member/password', { account: 'user', password: '' })
  const { data: { key } } = await shop.post<{ key: string }>('/api/member/pwdmobliecode', { token, ...await shop.captcha() })
  expect([await change({ old_password: '' }), await change({ key, code: await sms() })]).toEqual([-1, 0])
})

test('a username can be changed once, and only to a free one', async () => {
  const token = await shop.logIn('user')
  const rename = async (username: string) => (await shop.post('/api/member/modifyusername', { token, username })).message
  expect([await rename('escort'), await rename('xiaoman'), await rename('xiaoman2')]).toEqual(['该用户名已存在', '操作成功', '用户名仅可修改一次'])
})
