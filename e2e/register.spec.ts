import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { captcha } from './loginForm'

const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().tap()
const latest = async (page: Page, what: 'captcha' | 'sms') => (await (await page.request.get(`/dev/${what}`)).json() as { code: string }).code

test('a guest registers from a goods page, gets his reward, and later recovers his password', async ({ guest, phoneOf }) => {
  await guest.goto('/pages_tool/goods/detail?goods_id=105')
  await tap(guest, '收藏')
  await tap(guest, '立即注册')
  for (const [field, text] of [['请输入手机号', '13911112222'], ['请输入账号', 'xiaobai'], ['请输入密码', 'abc123'], ['请确认密码', 'abc123']] as const) {
    await guest.getByRole('textbox', { name: field }).fill(text)
  }
  await expect(captcha(guest)).toBeVisible()
  await guest.getByRole('textbox', { name: '请输入验证码' }).fill(await latest(guest, 'captcha'))
  await tap(guest, '注册')
  await expect(guest.getByText('请先阅读并同意注册协议')).toBeVisible()
  await guest.getByRole('checkbox').tap()
  await tap(guest, '注册')
  await expect(guest.getByRole('dialog', { name: '注册奖励' })).toContainText('新人见面礼')
  await tap(guest, '关闭')
  await expect(guest).toHaveURL(/goods\/detail\?goods_id=105/)
  // The form that he has used is no place to come back to.
  await guest.goBack()
  await expect(guest).toHaveURL(/index\/index/)

  const other = await phoneOf()
  await other.goto('/pages_tool/login/find')
  await other.getByPlaceholder('请输入手机号').fill('13911112222')
  await expect(captcha(other)).toBeVisible()
  await other.getByPlaceholder('请输入验证码').fill(await latest(other, 'captcha'))
  await tap(other, '下一步')
  await expect(other.getByText('已将验证码发送至手机号：13911112222')).toBeVisible()
  await other.getByPlaceholder('4位验证码').fill(await latest(other, 'sms'))
  await other.getByPlaceholder('请输入新密码').fill('xyz789')
  await other.getByPlaceholder('请确认新密码').fill('xyz789')
  await tap(other, '确认修改')
  await expect(other).toHaveURL(/login\/login/)
  const reply = await other.request.post('/dev/captcha/switch', { form: { captcha: 'off' } })
  expect(reply.ok()).toBe(true)
  const login = await other.request.post('/api/login/login', { form: { username: 'xiaobai', password: 'xyz789' } })
  expect(await login.json()).toMatchObject({ code: 0 })
})
