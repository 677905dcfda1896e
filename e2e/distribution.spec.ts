import type { Page } from '@playwright/test'
import { payFor, settle } from './buying'
import { expect, test } from './fixtures'
import { logIn } from './loginForm'

const tap = (person: Page, name: string | RegExp) => person.getByRole('button', { name }).tap()

test('a friend buys by a distributor\'s link; the commission is settled when the friend has the order, and goes to the balance', async ({ user, guest, shop }) => {
  await user.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await shop.control('memberaccount/adjust', { account: 'newbie', account_type: 'balance', amount: 500 })
  await user.goto('/pages_promotion/fenxiao/index')
  await tap(user, /^分销商品/)
  await user.getByRole('link').filter({ hasText: '夜航 N1' }).getByRole('button', { name: '赚6.45元' }).tap()
  await tap(user, '复制链接')
  await expect(user.getByText('复制成功')).toBeVisible()
  const { pathname, search } = new URL(await user.evaluate(() => navigator.clipboard.readText()))

  await guest.goto(pathname.replace(/^\/h5/, '') + search)
  await tap(guest, '收藏')
  await logIn(guest, 'newbie')
  await expect(guest.getByRole('heading', { name: '夜航 N1 头戴式游戏耳机', exact: true, level: 1 })).toBeVisible()
  await settle(guest)
  await tap(guest, '立即购买')
  await payFor(guest, '立即购买')

  await user.goto('/pages_promotion/fenxiao/order?type=1')
  await expect(user.getByRole('link').filter({ hasText: '夜航 N1' }).first()).toContainText('6.45')
  const [{ order_id }] = await (await user.request.get('/dev/order')).json() as [{ order_id: number }]
  await shop.control('order/send', { order_id })
  await guest.goto(`/pages_tool/order/detail?order_id=${order_id}`)
  await tap(guest, '确认收货')
  await tap(guest, '确定')

  await user.goto('/pages_promotion/fenxiao/bill')
  await expect(user.getByRole('article').first()).toContainText('+6.45')
  await user.goto('/pages_promotion/fenxiao/withdraw_apply')
  const [amount, target] = [user.getByRole('textbox', { name: '提现金额' }), user.getByRole('button', { name: /^提现到/ })]
  await amount.fill('6')
  await target.tap()
  await tap(user, '提现到余额')
  await expect(target).toContainText('余额')
  await target.tap()
  await user.getByRole('switch', { name: '设为默认账户' }).tap()
  await expect(target).toContainText('微信默认钱包')
  await target.tap()
  await tap(user, '提现到余额')
  await expect(target).toContainText('余额')
  await expect(amount).toHaveValue('6')
  await tap(user, /^提现$/)
  await expect(user.getByRole('link', { name: /余额/ })).toContainText('待审核')
  await shop.control('fenxiao/withdrawal', { decision: 'pay' })
  await user.goto('/pages_promotion/fenxiao/withdraw_list')
  await expect(user.getByRole('link', { name: /余额/ })).toContainText('已转账')
  await user.goto('/pages_tool/member/balance_detail')
  await expect(user.getByText('佣金提现到余额')).toBeVisible()
})
