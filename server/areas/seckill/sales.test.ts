import { beforeEach, expect, test } from 'vitest'
import type { SeckillGoods, SeckillSlot } from '@/types/seckill'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

let token: string
beforeEach(async () => void (token = await shop.logIn('user')))

const halfPastEleven = () => shop.dev('clock/set', { time: '2027-03-02T11:30:00+08:00' })
const slots = async () => (await shop.post<{ list: SeckillSlot[] }>('/seckill/api/seckill/lists')).data.list
const goodsOf = async ({ id }: SeckillSlot) =>
  (await shop.post<{ list: SeckillGoods[] }>('/seckill/api/seckillgoods/page', { seckill_time_id: id })).data.list
const skuOf = async (id: number) =>
  (await shop.post<{ goods_sku_detail: { sku_id: number, seckill_id: number } }>('/seckill/api/seckillgoods/detail', { seckill_id: id })).data.goods_sku_detail
const buy = async ({ id }: SeckillGoods, num = 1, buyer = token) => {
  const { sku_id, seckill_id } = await skuOf(id)
  return shop.order(buyer, 'seckill', { seckill_id, sku_id, num })
}

test('the running slot comes first, and tomorrow has all slots again', async () => {
  await halfPastEleven()
  const list = await slots()
  expect(list[0]).toMatchObject({ seckill_start_time: 10 * 3600, type: 'today' })
  expect(list.filter(({ type }) => type === 'tomorrow')).toHaveLength(9)
  expect(list.filter(({ id }) => id === list[0]!.id)).toHaveLength(2)
})

test('a flash sale sells at its own price, only in its slot, and no more pieces than it has', async () => {
  await halfPastEleven()
  const [running, next] = await slots()
  const [goods] = await goodsOf(running!)
  await shop.dev('seckill/stock', { stock: 1 })
  expect(await buy((await goodsOf(next!))[0]!)).toContain('不在进行中')
  const first = await buy(goods!)
  expect(first).toMatchObject({ pay_money: goods!.seckill_price })
  expect(await buy(goods!, 1, await shop.logIn('newbie'))).toContain('已售罄')
  // An order that closes unpaid leaves its piece to the next member.
  await shop.post('/api/order/close', { token, order_id: (first as { order_id: number }).order_id })
  expect(await buy(goods!, 1, await shop.logIn('newbie'))).toMatchObject({ pay_money: goods!.seckill_price })
})

test.each([
  ['a group price isn\'t given for fewer pieces than it needs', 'groupbuy', { groupbuy_id: 1, sku_id: 1211, num: 5 }, '起售'],
  ['a group price is given for enough pieces', 'groupbuy', { groupbuy_id: 1, sku_id: 1211, num: 6 }, { pay_money: '59.40' }],
  ['a themed sale sells at its own price', 'topic', { topic_goods_id: 10_001 }, { pay_money: '234.90' }],
  ['a themed sale that is over sells nothing', 'topic', { topic_goods_id: 40_001 }, '已结束'],
])('%s', async (_, activity, fields, outcome) => {
  const order = await shop.order(token, activity, fields)
  if (typeof outcome === 'string') expect(order).toContain(outcome)
  else expect(order).toMatchObject(outcome)
})
