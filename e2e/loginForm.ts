/** What people do on the login page. */
import { expect, type Page } from '@playwright/test'

export const captcha = (person: Page) => person.getByRole('button', { name: '换一张验证码' }).locator('img')

/** Fills in the form as the person sees it, and sends it with the phone's own key. */
export async function logIn(person: Page, account: string, password = 'demo1234') {
  await expect(captcha(person)).toBeVisible()
  const { code } = await (await person.request.get('/dev/captcha')).json()
  await person.getByPlaceholder('请输入账号').fill(account)
  await person.getByPlaceholder('请输入密码').fill(password)
  await person.getByPlaceholder('请输入验证码').fill(code)
  await person.getByPlaceholder('请输入验证码').press('Enter')
}
