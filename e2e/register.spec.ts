import { expect, test } from './fixtures'
import { fillInRegistration, recoverPassword, tap } from './loginForm'

test('a guest registers from a goods page, gets the reward, and later recovers the password', async ({ guest, phoneOf }) => {
  await guest.goto('/pages_tool/goods/detail?goods_id=105')
  await tap(guest, '收藏')
  await tap(guest, '立即注册')
  await fillInRegistration(guest, '13911112222', 'xiaobai')
  await tap(guest, '注册')
  await expect(guest.getByText('请先阅读并同意注册协议')).toBeVisible()
  await guest.getByRole('checkbox').tap()
  await tap(guest, '注册')
  await expect(guest.getByRole('dialog', { name: '注册奖励' })).toContainText('新人见面礼')
  await guest.getByRole('button', { name: '立即查看' }).first().tap()
  await expect(guest).toHaveURL(/member\/point_detail/)
  // A step back passes over the form, which has been used.
  await guest.goBack()
  await expect(guest).toHaveURL(/goods\/detail\?goods_id=105/)

  const other = await phoneOf()
  await other.goto('/pages_tool/login/find')
  await recoverPassword(other, '13911112222', 'xyz789')
  const reply = await other.request.post('/dev/captcha/switch', { form: { captcha: 'off' } })
  expect(reply.ok()).toBe(true)
  const login = await other.request.post('/api/login/login', { form: { username: 'xiaobai', password: 'xyz789' } })
  expect(await login.json()).toMatchObject({ code: 0 })
})
