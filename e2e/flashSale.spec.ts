import { payFor, settle } from './buying'
import { expect, test } from './fixtures'

test('two members wait for a flash sale; one gets the last piece, the other is told', async ({ user, phoneOf, shop }) => {
  const rival = await phoneOf('member1012')
  await shop.control('memberaccount/adjust', { account: 'user', account_type: 'balance', amount: 500 })
  await shop.control('clock/set', { time: '2027-03-02T09:50:00+08:00' })
  const buyers = [user, rival]
  for (const buyer of buyers) {
    await buyer.goto('/')
    await buyer.getByRole('link').filter({ hasText: '限时秒杀' }).tap()
    await buyer.getByRole('button', { name: '10:00 即将开始' }).tap()
    await expect(buyer.getByRole('link', { name: /护眼桌面台灯.*即将开始/ })).toBeVisible()
  }
  await settle(rival)

  // Their phones learn the shop's new time from the next answer.
  await shop.control('clock/set', { time: '2027-03-02T09:59:45+08:00' })
  for (const buyer of buyers) {
    await buyer.getByRole('link', { name: /护眼桌面台灯/ }).tap()
    await expect(buyer.getByText('秒杀活动即将开启，敬请期待！')).toBeVisible()
  }
  for (const buyer of buyers) await expect(buyer.getByRole('button', { name: '10:00 抢购中' })).toBeVisible({ timeout: 30_000 })

  await shop.control('seckill/stock', { goods_id: 152, stock: 1 })
  for (const buyer of buyers) {
    await buyer.getByRole('link', { name: /护眼桌面台灯.*马上抢/ }).tap()
    await buyer.getByRole('button', { name: '立即抢购' }).tap()
  }
  await payFor(user)
  await rival.getByRole('dialog', { name: '选择规格' }).getByRole('button', { name: '立即抢购' }).tap()
  await expect(rival.getByText('商品已售罄')).toBeVisible()
})
