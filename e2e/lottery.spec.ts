import { expect, test } from './fixtures'

const lottery = '/pages_tool/lottery/index'

test('a member short of money recharges, finds his choice as it was, draws five times and sees what he has won', async ({ user, shop }) => {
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
  await expect(user.getByText('当前余额 ¥180.00')).toBeVisible()
  await expect(button('请选择档位')).toBeVisible()
})
