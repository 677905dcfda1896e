/** The steps that people take on the login pages. */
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

export const tap = (person: Page, name: string) => person.getByRole('button', { name, exact: true }).last().tap()

/** The latest code that the shop has drawn as a captcha, or sent by text message. */
export const latest = async (person: Page, what: 'captcha' | 'sms') =>
  (await (await person.request.get(`/dev/${what}`)).json() as { code: string }).code

/** Fills in the registration, except the agreement and the button. */
export async function fillInRegistration(person: Page, mobile: string, account: string, password = 'abc123') {
  for (const [field, text] of [['请输入手机号', mobile], ['请输入账号', account], ['请输入密码', password], ['请确认密码', password]] as const) {
    await person.getByRole('textbox', { name: field }).fill(text)
  }
  await expect(captcha(person)).toBeVisible()
  await person.getByRole('textbox', { name: '请输入验证码' }).fill(await latest(person, 'captcha'))
}

/** Sets a new password, from the mobile number to the login page. */
export async function recoverPassword(person: Page, mobile: string, password: string) {
  await person.getByPlaceholder('请输入手机号').fill(mobile)
  await expect(captcha(person)).toBeVisible()
  await person.getByRole('textbox', { name: '请输入验证码' }).fill(await latest(person, 'captcha'))
  await tap(person, '下一步')
  await expect(person.getByText(`已将验证码发送至手机号：${mobile}`)).toBeVisible()
  await person.getByPlaceholder('4位验证码').fill(await latest(person, 'sms'))
  await person.getByPlaceholder('请输入新密码').fill(password)
  await person.getByPlaceholder('请确认新密码').fill(password)
  await tap(person, '确认修改')
  await expect(person).toHaveURL(/login\/login/)
}
