import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { captcha, fillInRegistration, latest, logIn, recoverPassword, tap } from './loginForm'

async function register(person: Page, mobile: string, account: string) {
  await fillInRegistration(person, mobile, account)
  await person.getByRole('checkbox').tap()
  await tap(person, '注册')
  await expect(person.getByRole('dialog', { name: '注册奖励' })).toBeVisible()
  await tap(person, '关闭')
}

test('an account from its first day to its last', async ({ guest, shop }) => {
  test.slow()
  const member = '/pages_tool/member/index'
  await guest.goto('/pages_tool/goods/detail?goods_id=105')
  await tap(guest, '收藏')
  await tap(guest, '立即注册')
  await register(guest, '13911112222', 'xiaobai')
  await expect(guest).toHaveURL(/goods\/detail\?goods_id=105/)
  await guest.goto(member)
  await expect(guest.getByRole('button', { name: '余额' })).toContainText('5.00')

  await tap(guest, '编辑资料')
  await tap(guest, '手机号 13911112222')
  await guest.getByRole('textbox', { name: '手机号' }).fill('13933334444')
  await expect(captcha(guest)).toBeVisible()
  await guest.getByRole('textbox', { name: '验证码' }).fill(await latest(guest, 'captcha'))
  await tap(guest, '获取动态码')
  await expect(guest.getByText(/已发送/)).toBeVisible()
  await guest.getByRole('textbox', { name: '动态码' }).fill(await latest(guest, 'sms'))
  await tap(guest, '保存')
  await expect(guest.getByRole('button', { name: '手机号 13933334444' })).toBeVisible()
  await tap(guest, '退出登录')
  await tap(guest, '确定')
  await expect(guest.getByRole('heading', { name: '登录 / 注册' })).toBeVisible()

  await guest.goto('/pages_tool/login/login')
  await tap(guest, '忘记密码？')
  await recoverPassword(guest, '13933334444', 'xyz789')
  // Draws a new captcha: only the latest one is known to a journey.
  await guest.reload()
  await logIn(guest, 'xiaobai', 'xyz789')
  await expect(guest).toHaveURL(/index\/index/)

  await guest.goto('/pages_tool/member/info')
  await tap(guest, '注销账号')
  await tap(guest, '下一步')
  await expect(guest.getByText('请先勾选同意协议')).toBeVisible()
  await guest.getByRole('checkbox').tap()
  await tap(guest, '下一步')
  await expect(guest.getByText('¥5.00')).toBeVisible()
  await tap(guest, '确认申请')
  await tap(guest, '确定')
  await expect(guest.getByText('您已提交申请，请耐心等待~')).toBeVisible()
  await shop.control('membercancel/decide', { account: 'xiaobai', decision: 'approve' })
  // The member opens the page of the application again.
  await guest.reload()
  await expect(guest.getByText('您已成功注销账号', { exact: true })).toBeVisible()
  await expect(guest).toHaveURL(/index\/index/)

  await guest.goto(`/pages_tool/login/register?back=${encodeURIComponent(member)}`)
  await register(guest, '13933334444', 'xiaobai')
  await expect(guest.getByRole('heading', { name: 'xiaobai' })).toBeVisible()
})
