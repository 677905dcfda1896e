import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

const hall = '/pages_proxyPlaying/orderGrabbing/orderGrabbing'
const tap = (page: Page, button: string | RegExp) => page.getByRole('button', { name: button }).last().tap()
const order = (escort: Page, text: string) => escort.getByRole('article').filter({ hasText: text })

test('a user hears an escort, hires him for half an hour, rates him and tips him; nobody else hears of it', async ({ user, escort, phoneOf, shop }) => {
  // A whole evening: on a busy machine it takes about a minute.
  test.slow()
  const escort2 = await phoneOf('escort2')
  await Promise.all([escort.goto(hall), escort2.goto(hall)])
  await shop.isHeardBy('escort', 'escort2')

  await user.goto('/pages_tool/goods/category')
  await tap(user, '峰境传说')
  const item = user.getByRole('article').filter({ hasText: '沈知意' })
  await item.getByRole('button', { name: '播放语音介绍' }).tap()
  await expect(item.getByRole('button', { name: '暂停' })).toBeVisible()
  await expect(item.getByText('00:01')).toBeVisible()
  await item.getByRole('button', { name: '点TA' }).tap()

  await expect(user.getByText('接单游戏:峰境传说')).toBeVisible()
  await tap(user, '找TA玩')
  const picker = user.getByRole('dialog', { name: '选择规格' })
  await picker.getByRole('button', { name: '甜蜜单' }).tap()
  await expect(picker).toContainText('¥32.00')
  await picker.getByRole('button', { name: '立即购买' }).tap()
  for (const [field, text] of [['游戏名称', '小满'], ['游戏编码', 'FJ-20871'], ['游戏大区', '微信']] as const) {
    await user.getByRole('textbox', { name: field }).fill(text)
  }
  await tap(user, '提交订单')
  await user.getByRole('switch', { name: '余额抵扣' }).tap()
  await tap(user, '确认支付')
  await expect(user.getByRole('heading', { name: '支付成功' })).toBeVisible()

  await expect(order(escort, '甜蜜单').filter({ hasText: '0.5/小时' })).toBeVisible()
  await expect(escort2.getByText('0.5/小时')).toBeHidden()
  await order(escort, '0.5/小时').getByRole('button', { name: '立即抢单' }).tap()
  await tap(escort, '确认抢单')
  await expect(escort.getByText('抢 单 成 功')).toBeVisible()
  await expect(escort.getByText('抢 单 成 功')).toBeHidden()
  await tap(escort, '进行中')
  await order(escort, '0.5/小时').getByRole('button', { name: '完成订单' }).tap()
  await tap(escort, '确认')
  await expect(escort.getByText('订单完成！')).toBeVisible()

  await tap(user, '查看订单')
  await tap(user, '评价')
  await user.getByRole('textbox').first().fill('声音好听，三局都赢了')
  await tap(user, '提交')
  await expect(user.getByText('评价成功')).toBeVisible()

  await user.goto('/pages_tool/goods/detaildl?goods_id=301&anchor=reward')
  await expect(user.getByText('声音好听，三局都赢了')).toBeVisible()
  await tap(user, /小星星/)
  await tap(user, '立即打赏')
  await user.getByRole('dialog', { name: '手机支付' }).getByRole('button', { name: '付款', exact: true }).tap()
  await expect(user.getByText('打赏成功')).toBeVisible()
  await expect(escort.getByText('小满不加班 送出「小星星」')).toBeVisible({ timeout: 20_000 })
})

test('a user publishes an order and pays for it later; two escorts are called, one gets it, and the user sees who', async ({ user, escort, phoneOf, shop }) => {
  const escort2 = await phoneOf('escort2')
  await Promise.all([escort.goto(hall), escort2.goto(hall)])
  await shop.isHeardBy('escort', 'escort2')

  await user.goto('/pages_tool/form/form')
  await tap(user, /游戏品类/)
  await tap(user, '星海远航')
  await user.getByPlaceholder('请输入需求时长').fill('1.5')
  await user.getByPlaceholder('请输入单价金额').fill('30')
  await user.getByPlaceholder(/其他特殊要求/).fill('带我看彗星')
  await tap(user, '创建派单需求')
  await expect(user.getByText('支付金额45.00元')).toBeVisible()
  await user.reload()
  await expect(user.getByText('您上次发布的订单还未付款')).toBeVisible()
  await expect(user.getByText('支付金额45.00元')).toBeVisible()
  await tap(user, '关闭')
  await expect(user.getByRole('heading', { name: '待付款' })).toBeVisible()
  await expect(escort.getByText('带我看彗星')).toBeHidden()

  await tap(user, '去支付')
  await user.getByRole('switch', { name: '余额抵扣' }).tap()
  await tap(user, '确认支付')
  await expect(user.getByRole('heading', { name: '待接单' })).toBeVisible()
  await expect(order(escort, '带我看彗星')).toContainText('1.5/小时')
  await order(escort2, '带我看彗星').getByRole('button', { name: '立即抢单' }).tap()
  await tap(escort2, '确认抢单')
  await expect(escort2.getByText('抢 单 成 功')).toBeVisible()
  await user.reload()
  await expect(user.getByRole('heading', { name: '进行中' })).toBeVisible()
  await expect(user.getByText('阿野带飞')).toBeVisible()
})
