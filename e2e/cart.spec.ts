import { expect, test } from './fixtures'

test('a member takes a coupon, fills his cart from lists and search, and pays what the cart has said', async ({ user, shop }) => {
  await shop.control('memberaccount/adjust', { account_type: 'point', amount: 0 })
  await shop.control('memberaccount/adjust', { account_type: 'balance', amount: 900 })
  await user.goto('/pages_tool/goods/coupon')
  const coupon = user.getByRole('article').filter({ hasText: '潮流穿搭券' })
  await coupon.getByRole('button', { name: '领取' }).tap()
  await coupon.getByRole('button', { name: '去使用' }).tap()

  const card = (name: string) => user.getByRole('link').filter({ hasText: name })
  await card('游伴俱乐部连帽卫衣').getByRole('button', { name: '加入购物车' }).tap()
  const picker = user.getByRole('dialog', { name: '选择规格' })
  await picker.getByRole('button', { name: '墨黑' }).tap()
  await picker.getByRole('button', { name: '加入购物车' }).tap()
  await expect(user.getByText('加入购物车成功')).toBeVisible()
  await card('装得下掌机的通勤双肩包').getByRole('button', { name: '加入购物车' }).tap()
  await expect(user.getByText('商品添加购物车成功')).toBeVisible()

  await user.goto('/pages_tool/goods/search')
  await user.getByRole('searchbox').fill('护眼桌面')
  await user.getByRole('searchbox').press('Enter')
  await card('护眼桌面台灯').getByRole('button', { name: '加入购物车' }).tap()
  await expect(user.getByText('商品添加购物车成功')).toBeVisible()

  await user.getByRole('button', { name: /购物车/ }).last().tap()
  await expect(user.getByRole('checkbox', { name: /台灯/ })).toBeVisible()
  // What lay there before, and the lamp, can wait.
  for (const line of await user.getByRole('checkbox', { name: /夜航|坚果|台灯/ }).all()) await line.tap()
  await expect(user.getByRole('button', { name: /结算\(2\)/ })).toBeVisible()
  const total = user.getByText(/合计：/)
  await expect(total).toContainText('优惠明细')
  const due = (await total.textContent())!.match(/¥([\d.]+)/)![1]!
  await user.getByRole('button', { name: /结算\(2\)/ }).tap()
  await expect(user.getByText(`合计：¥${due}`)).toBeVisible()
  await user.getByRole('button', { name: '提交订单' }).tap()
  await expect(user.getByText(`支付金额${due}元`)).toBeVisible()
  await user.getByRole('switch', { name: '余额抵扣' }).tap()
  await user.getByRole('button', { name: '确认支付' }).tap()
  await expect(user.getByRole('heading', { name: '支付成功' })).toBeVisible()
  await user.goto('/pages_tool/goods/cart')
  await expect(user.getByRole('checkbox', { name: /台灯/ })).toBeVisible()
  await expect(user.getByRole('checkbox', { name: /卫衣|双肩包/ })).toHaveCount(0)
})
