import { expect, test } from './fixtures'

const lottery = '/pages_tool/lottery/index'

test('a member short of money recharges, finds the same choice again, draws five times and sees the prizes', async ({ user, shop }) => {
  const button = (name: string) => user.getByRole('button', { name })
  await shop.control('memberaccount/adjust', { account_type: 'balance', amount: 2 })
  await shop.control('lottery/results', { awards: '守护之戒,谢谢参与,守护之戒,谢谢参与,谢谢参与' })
  await user.goto(lottery)
  await button('5连抽').tap()
  await button('立即支付 ¥10.00（5连）').tap()
  await expect(user.getByText('当前余额不足以支付本次抽奖，是否前往充值？')).toBeVisible()
  await button('去充值').tap()
  await user.getByRole('button', { name: /支付 200.00/ }).tap()
  await user.getByRole('button', { name: '充值', exact: true }).tap()
  await button('确认支付').tap()
  await user.getByRole('button', { name: '付款', exact: true }).tap()
  await expect(user.getByRole('heading', { name: '支付成功' })).toBeVisible()
  await user.goBack()

  await button('立即支付 ¥10.00（5连）').tap()
  await button('立即抽奖').tap()
  await expect(user.getByText('第 1 / 5 次')).toBeVisible()
  await expect(user.getByText('恭喜获得 2 份奖品')).toBeVisible({ timeout: 30_000 })
  await button('开心收下').tap()
  await expect(user.getByText('当前余额 ¥192.00')).toBeVisible()
  await expect(button('请选择档位')).toBeVisible()
})

test('a member who buys draws in two tabs plays in each tab the draw that was paid for there', async ({ user, shop }) => {
  const tabs = [user, await user.context().newPage()]
  for (const tab of tabs) {
    await tab.goto(lottery)
    await tab.getByRole('button', { name: '单次抽奖' }).tap()
  }
  await shop.control('delay', { path: '/lotteryzone/api/lottery/draw', seconds: 2 })
  for (const tab of tabs) await tab.getByRole('button', { name: /立即支付/ }).tap()
  for (const tab of tabs.reverse()) {
    await tab.bringToFront()
    await tab.getByRole('button', { name: '立即抽奖' }).tap()
    await expect(tab.getByText(/恭喜你获得|很遗憾/)).toBeVisible({ timeout: 10_000 })
  }
})

test('two prizes of a kind are exchanged together, and one of the escorts who hear of it brings them and is paid', async ({ user, escort, phoneOf, shop }) => {
  const escort2 = await phoneOf('escort2')
  for (const phone of [escort, escort2]) await phone.goto('/pages_proxyPlaying/orderGrabbing/orderGrabbing')
  await shop.isHeardBy('escort', 'escort2')
  await shop.control('lottery/win', { award: '守护之戒', num: 2 })

  await user.goto('/pages_tool/lottery/my_prize')
  const prize = user.getByRole('article').filter({ hasText: '守护之戒×2' })
  await prize.getByRole('button', { name: '立即兑换' }).tap()
  for (const [field, text] of [['游戏名称', '小满'], ['游戏编码', 'FJ-20871'], ['游戏大区', '华东一区']] as const) {
    await user.getByRole('textbox', { name: field }).fill(text)
  }
  await user.getByRole('button', { name: '立即兑换' }).tap()
  await user.getByRole('alertdialog').getByRole('button', { name: '立即兑换' }).tap()
  await expect(prize).toContainText('兑换中')

  const order = (phone: typeof escort) => phone.getByRole('article').filter({ hasText: '守护之戒 ×2' })
  await expect(order(escort2)).toContainText('兑换奖品')
  await expect(order(escort)).toContainText('FJ-20871')
  await order(escort).getByRole('button', { name: '立即抢单' }).tap()
  await escort.getByRole('button', { name: '确认抢单' }).tap()
  await expect(escort.getByText('抢 单 成 功')).toBeVisible()
  await expect(escort.getByText('抢 单 成 功')).toBeHidden()
  await escort.getByRole('button', { name: '进行中' }).tap()
  await order(escort).getByRole('button', { name: '完成订单' }).tap()
  await escort.getByRole('button', { name: '确认' }).tap()
  await expect(escort.getByText('订单完成！')).toBeVisible()

  await user.getByRole('button', { name: '已兑换' }).tap()
  await expect(prize.getByText('已兑换')).toBeVisible()
  await escort.goto('/pages_proxyPlaying/my/wallet')
  await expect(escort.getByText('+36.00')).toHaveCount(1)
})
