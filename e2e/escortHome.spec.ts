import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

const tap = (phone: Page, button: string | RegExp) => phone.getByRole('button', { name: button, exact: true }).tap()
const openTab = (phone: Page, tab: string) => phone.getByRole('navigation').getByText(tab, { exact: true }).tap()

async function takePhoto(phone: Page, side: string) {
  const choosing = phone.waitForEvent('filechooser')
  await tap(phone, side)
  await (await choosing).setFiles({ name: 'card.png', mimeType: 'image/png', buffer: await phone.screenshot() })
}

test('a member whose application was accepted proves who they are, pays, and can offer a first skill', async ({ phoneOf, shop, expectedErrors }) => {
  expectedErrors.push(/ERR_CONTENT_LENGTH_MISMATCH/)
  const newbie = await phoneOf('newbie')
  await shop.control('member/type', { account: 'newbie', member_type: 1 })
  await shop.control('memberaccount/adjust', { account: 'newbie', amount: 300 })

  await newbie.goto('/')
  await tap(newbie, '稍后')
  await openTab(newbie, '我的')
  await tap(newbie, '实名认证')
  await newbie.getByRole('textbox', { name: '真实姓名' }).fill('林阿柚')
  await newbie.getByRole('textbox', { name: '身份证号' }).fill('11010119900307001x')
  await takePhoto(newbie, '身份证人像面')
  await takePhoto(newbie, '身份证国徽面')
  await tap(newbie, '《隐私政策》')
  await expect(newbie.getByRole('heading', { name: 'Vellora 平台隐私政策' })).toBeVisible()
  await newbie.goBack()
  await newbie.getByRole('checkbox').tap()
  await expect(newbie.getByRole('button', { name: '已上传' })).toHaveCount(2)

  await tap(newbie, '提交认证')
  await tap(newbie, '是别人')
  await expect(newbie.getByText('实人认证失败，请重试')).toBeVisible()
  await shop.control('lose', { path: '/api/member/memberAuth' })
  await tap(newbie, '提交认证')
  await tap(newbie, '是本人')
  await expect(newbie.getByText('账户余额')).toBeVisible()
  await expect(newbie.getByRole('button', { name: '实名认证' })).toBeHidden()

  await openTab(newbie, '首页')
  await tap(newbie, '去缴费')
  await tap(newbie, '立即充值')
  await tap(newbie, '确认支付')
  await tap(newbie, /首页/)
  await tap(newbie, '去缴费')
  await tap(newbie, /立即开通/)
  await tap(newbie, '确认支付')
  await expect(newbie.getByRole('heading', { name: '支付成功' })).toBeVisible()
  await tap(newbie, /首页/)
  await expect(newbie.getByRole('button', { name: '保障已缴' })).toBeVisible()
  await expect(newbie.getByRole('button', { name: '会费已缴' })).toBeVisible()

  await openTab(newbie, '陪玩')
  await tap(newbie, '我的技能')
  await expect(newbie.getByText('暂无已发布的技能')).toBeVisible()
})
