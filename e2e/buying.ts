import type { Page } from '@playwright/test'
import { expect } from './fixtures'

/** Buys and pays, from the open picker to the end of the payment. */
export async function payFor(buyer: Page, take = '立即抢购') {
  await buyer.getByRole('dialog', { name: '选择规格' }).getByRole('button', { name: take }).tap()
  await buyer.getByRole('button', { name: '提交订单' }).tap()
  await buyer.getByRole('switch', { name: '余额抵扣' }).tap()
  await buyer.getByRole('button', { name: '确认支付' }).tap()
  await expect(buyer.getByRole('heading', { name: '支付成功' })).toBeVisible()
}

/** Gives a member an address. */
export async function settle(buyer: Page) {
  const token = await buyer.evaluate(() => JSON.parse(localStorage.getItem('h5_token')!) as string)
  const home = { name: '阿柚', mobile: '13900010009', province_id: 330000, city_id: 330100, district_id: 330106, address: '文三路 9 号', is_default: 1, type: 1 }
  const reply = await buyer.request.post('/api/memberaddress/add', { form: { ...home, token } })
  expect(await reply.json()).toMatchObject({ code: 0 })
}
