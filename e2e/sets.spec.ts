import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { logIn } from './loginForm'

/** Orders and pays, from the checkout on. */
async function pay(buyer: Page) {
  await buyer.getByRole('button', { name: '提交订单' }).tap()
  await buyer.getByRole('switch', { name: '余额抵扣' }).tap()
  await buyer.getByRole('button', { name: '确认支付' }).tap()
  await expect(buyer.getByRole('heading', { name: '支付成功' })).toBeVisible()
}

const plus = (buyer: Page, goods: string) => buyer.getByRole('group', { name: goods }).getByRole('button', { name: '增加' })

test('a member buys a package from the page of its goods, and a snack with the community; a guest chooses a bundle of three before logging in', async ({
  user, guest, shop,
}) => {
  await shop.control('memberaccount/adjust', { account: 'user', account_type: 'balance', amount: 900 })

  await user.goto('/pages_tool/goods/detail?goods_id=101')
  await user.getByRole('button', { name: '开黑三件套' }).tap()
  await user.getByRole('dialog', { name: '组合套餐' }).getByRole('button', { name: '立即购买' }).first().tap()
  await expect(user.getByText('套餐价：¥289.00')).toBeVisible()
  await user.getByRole('button', { name: '立即购买' }).tap()
  await pay(user)

  await user.goto('/pages_promotion/jielong/jielong?jielong_id=1')
  // Two taps, faster than the shop answers
  await plus(user, '每日坚果混合装').tap()
  await plus(user, '每日坚果混合装').tap()
  await user.getByRole('button', { name: '选规格' }).first().tap()
  const specs = user.getByRole('dialog', { name: '选择规格' })
  await specs.getByRole('button', { name: '12 罐' }).tap()
  await specs.getByRole('button', { name: '加入购物车' }).tap()
  await specs.getByRole('button', { name: '关闭' }).tap()
  await expect(user.getByRole('button', { name: '购物车，3件' })).toBeVisible()
  await user.getByRole('button', { name: '接龙购买' }).tap()
  await pay(user)
  await user.goto('/pages_promotion/jielong/jielong?jielong_id=1')
  await expect(user.getByRole('listitem').first()).toContainText('购买了每日坚果混合装 25 g × 7 袋 等 2 件')
  await expect(user.getByRole('button', { name: '购物车，0件' })).toBeVisible()

  await guest.goto('/pages_promotion/bale/detail?id=1')
  for (const goods of ['团团猫抱枕', '铁甲小队盲盒']) await plus(guest, goods).tap()
  await expect(guest.getByRole('button', { name: '立即下单' })).toBeDisabled()
  await plus(guest, '晴雨两用伞').tap()
  await guest.getByRole('button', { name: '立即下单' }).tap()
  await logIn(guest, 'user')
  await guest.getByRole('button', { name: '立即下单' }).tap()
  await expect(guest.getByText('商品金额')).toBeVisible()
  await pay(guest)
})
