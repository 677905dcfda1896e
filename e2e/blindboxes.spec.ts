import { expect, test } from './fixtures'

const cabinet = '/pages_promotion/blindbox/index?blindbox_id=1'

test('two members want the same box: one gets it, pays once, and has the prize sent to an address added on the way', async ({ user, phoneOf, shop }) => {
  const newbie = await phoneOf('newbie')
  await shop.control('memberaccount/adjust', { account: 'newbie', account_type: 'balance', amount: 5 })
  await shop.control('blindbox/next', { sku_id: 1321 })
  for (const phone of [newbie, user]) {
    await phone.goto(cabinet)
    await phone.getByRole('button', { name: '1号盲盒' }).tap()
    await phone.getByRole('button', { name: '拆盲盒' }).tap()
  }
  await newbie.getByRole('switch', { name: '余额抵扣' }).tap()
  await expect(newbie.getByText('支付金额4.90元')).toBeVisible()
  await newbie.getByRole('button', { name: '确认支付' }).tap()
  const lose = newbie.getByRole('button', { name: '付款，但丢失结果' })
  await expect(lose).toBeVisible()
  await user.getByRole('button', { name: '确认支付' }).tap()
  await expect(user.getByText('该盲盒已出售，请换一个')).toBeVisible()
  await expect(user.getByRole('button', { name: '1号盲盒，已出售' })).toBeVisible()

  await lose.tap()
  await expect(newbie.getByRole('heading', { name: '《峰境传说》守山人手办' })).toBeVisible()
  expect(await (await user.request.get('/dev/platform/charges')).json()).toMatchObject([{ paid: true }])

  await newbie.getByRole('button', { name: '填写收货信息' }).tap()
  await newbie.getByRole('button', { name: '请设置收货地址' }).tap()
  await newbie.getByRole('button', { name: '添加收货地址' }).tap()
  await newbie.getByRole('textbox', { name: '收货人' }).fill('阿柚')
  await newbie.getByRole('textbox', { name: '手机' }).fill('13800138000')
  await newbie.getByText('请选择省市区县').tap()
  await newbie.getByRole('button', { name: '确定' }).tap()
  await newbie.getByRole('textbox', { name: '详细地址' }).fill('学院路 1 号')
  await newbie.getByRole('button', { name: '保存' }).tap()
  await expect(newbie.getByRole('button', { name: /阿柚/ })).toContainText('学院路 1 号')
  await newbie.getByRole('button', { name: '确定' }).tap()
  const order = newbie.getByRole('link').filter({ hasText: /守山人手办/ }).filter({ hasText: '待发货' })
  await expect(order).toBeVisible()

  await newbie.goto('/pages_promotion/blindbox/my_prize?blindbox_id=1')
  await newbie.getByRole('button', { name: '查看状态' }).tap()
  await expect(order).toBeVisible()
})

test('a member who has spent part of the balance meanwhile pays the rest for a box by phone', async ({ user, shop }) => {
  const balance = (amount: number) => shop.control('memberaccount/adjust', { account_type: 'balance', amount })
  await shop.control('memberaccount/adjust', { account_type: 'balance_money', amount: 0 })
  await balance(50)
  await user.goto(cabinet)
  await user.getByRole('button', { name: '1号盲盒' }).tap()
  await user.getByRole('button', { name: '拆盲盒' }).tap()
  await user.getByRole('switch', { name: '余额抵扣' }).tap()
  await expect(user.getByText('支付金额0.00元')).toBeVisible()
  await balance(30)
  await user.getByRole('button', { name: '确认支付' }).tap()
  await expect(user.getByText('支付金额9.00元')).toBeVisible()
  await user.getByRole('button', { name: '确认支付' }).tap()
  await user.getByRole('button', { name: '付款', exact: true }).tap()
  await expect(user.getByRole('button', { name: '填写收货信息' })).toBeVisible()
})
