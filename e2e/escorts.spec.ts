import { expect, test } from './fixtures'

test('a user finds the busiest escort of a game in the ranking, and can hire them', async ({ user }) => {
  await user.goto('/pages_proxyPlaying/rank/index')
  await expect(user.getByRole('heading', { name: '地铁护航榜' })).toBeVisible()
  await user.getByRole('button', { name: /程野/ }).tap()
  await expect(user.getByText('接单游戏:地铁护航')).toBeVisible()
  await expect(user.getByRole('button', { name: '找TA玩' })).toBeEnabled()
})

test('an escort finds the orders they have taken in a list, by status', async ({ escort, shop }) => {
  await escort.goto('/pages_proxyPlaying/my/orderList')
  const orders = escort.getByRole('article')
  await expect(orders).toHaveCount(3)
  await escort.getByRole('button', { name: '进行中' }).tap()
  await expect(orders).toHaveText([/娱乐陪玩.*96/])
  await escort.getByRole('button', { name: '已关闭' }).tap()
  await expect(escort.getByText('暂无已关闭的订单')).toBeVisible()

  await shop.control('refuse', { path: '/api/order/receiveLists' })
  await escort.getByRole('button', { name: '已完成' }).tap()
  await escort.getByRole('button', { name: '重新加载' }).tap()
  await expect(orders).toHaveCount(2)
})
