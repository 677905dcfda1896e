import { beforeEach, expect, test } from 'vitest'
import { groupStatus, type PintuanGroup, type PintuanMemberOrder } from '@/types/group'
import type { GoodsReply, ActivityFields } from '@/types/goods'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

let [token, friend] = ['', '']
beforeEach(async () => {
  ;[token, friend] = [await shop.logIn('user'), await shop.logIn('newbie')]
})

const order = (kind: string, fields: Record<string, string | number>, buyer = token) => shop.order(buyer, kind, fields)
const made = async (...asked: Parameters<typeof order>) => {
  const bill = await order(...asked)
  if (typeof bill === 'string') throw new Error(bill)
  return bill
}
const goods = async (kind: string, pintuan_id: number) =>
  (await shop.post<{ goods_sku_detail: GoodsReply & ActivityFields }>(`/${kind}/api/goods/detail`, { pintuan_id })).data.goods_sku_detail
const groupsOf = async (goods_id: number, kind = 'pintuan') => (await shop.post<PintuanGroup[]>(`/${kind}/api/${kind}group/lists`, { goods_id })).data
const balance = async (buyer = token) => Number((await shop.post<{ balance: string }>('/api/memberaccount/info', { token: buyer, account_type: 'balance' })).data.balance)

test.each([
  ['a size of a ladder has its own price', 1, { extend: '{"pintuan_num":5}' }, 'pintuan_price_2'],
  ['a member who joins a group pays the price of its size', 1, { group_id: 1 }, 'pintuan_price_2'],
  ['a member who opens a group may pay less', 2, { group_id: 0 }, 'promotion_price'],
  ['a member who joins such a group pays the usual group price', 2, { group_id: 3 }, 'pintuan_price'],
] as const)('%s', async (_, activity, terms, price) => {
  const record = await goods('pintuan', activity)
  expect((await made('pintuan', { pintuan_goods_id: record.id!, ...terms })).pay_money).toBe(record[price])
})

test('a group begins with its first payment, and its orders go on after the last one', async () => {
  const { id, goods_id } = await goods('pintuan', 3)
  const opener = await made('pintuan', { pintuan_goods_id: id! })
  expect(await groupsOf(goods_id)).toEqual([])
  await opener.pay()
  const [group] = await groupsOf(goods_id)
  expect(group).toMatchObject({ pintuan_num: 3, pintuan_count: 1, nickname: '小满不加班' })
  expect(await opener.record()).toMatchObject({ promotion_status_name: '拼团中', is_enable_refund: 0, delivery_code: '' })
  expect(await order('pintuan', { pintuan_goods_id: id!, group_id: group!.group_id })).toContain('您已参与该团')

  const joined = await made('pintuan', { pintuan_goods_id: id!, group_id: group!.group_id }, friend)
  await shop.dev('group/join', { group_id: group!.group_id })
  // The friend's unpaid order holds the last place.
  expect(await groupsOf(goods_id)).toMatchObject([{ pintuan_count: 3, member_list: { length: 2 } }])
  expect(await order('pintuan', { pintuan_goods_id: id!, group_id: group!.group_id }, await shop.logIn('escort'))).toContain('名额')
  await joined.pay()
  for (const { record } of [opener, joined]) expect(await record()).toMatchObject({ promotion_status_name: '拼团成功', is_enable_refund: 1, delivery_code: /\d{8}/ })
  expect(await order('pintuan', { pintuan_goods_id: id!, group_id: group!.group_id })).toContain('您已参与该团')
})

test('when a group\'s time is over its money comes back once, and its unpaid orders close', async () => {
  const { id } = await goods('pintuan', 3)
  const before = await balance()
  const opener = await made('pintuan', { pintuan_goods_id: id! })
  await opener.pay()
  const [group] = await groupsOf(131)
  await shop.dev('clock/advance', { seconds: 23.8 * 3600 })
  const late = await made('pintuan', { pintuan_goods_id: id!, group_id: group!.group_id }, friend)
  await shop.dev('clock/advance', { seconds: 900 })
  expect([await opener.record(), await late.record()]).toMatchObject([{ order_status: -1, promotion_status_name: '拼团失败' }, { order_status: -1, pay_status: 0 }])
  await shop.dev('clock/advance', { seconds: 3600 })
  expect(await balance()).toBeCloseTo(before + Number(opener.pay_money))
})

test.each([
  ['user', { order_status: 1, promotion_status_name: '已拼中' }, 0],
  ['member1010', { order_status: -1, promotion_status_name: '未拼中' }, 1],
])('lots decide who gets the goods, here %s; the others get a refund, and a reward with its entry', async (winner, outcome, rewards) => {
  const { id, goods_id } = await goods('pinfan', 1)
  const [group] = await groupsOf(goods_id, 'pinfan')
  await shop.dev('group/draw', { accounts: winner })
  const before = await balance()
  const mine = await made('pinfan', { pintuan_goods_id: id!, group_id: group!.group_id })
  await mine.pay()
  expect(await mine.record()).toMatchObject(outcome)
  const { data } = await shop.post<{ list: PintuanMemberOrder[] }>('/pinfan/api/order/page', { token, pintuan_status: groupStatus.full })
  expect(data.list).toMatchObject([{ pintuan_status: rewards ? groupStatus.failed : groupStatus.full, order_id: mine.order_id }])
  expect(await balance()).toBeCloseTo(before + rewards * Number(mine.pay_money))
  const entries = await shop.post<{ list: object[] }>('/api/memberaccount/page', {
    token, account_type: 'balance,balance_money', from_type: 'pinfan', related_id: data.list[0]!.m_related_id ?? 1,
  })
  expect(entries.data.list).toHaveLength(rewards)
})
