import { beforeEach, expect, it } from 'vitest'
import type { EscortOrder, OrderCategory } from '@/types/escortOrder'
import type { Member } from '@/types/member'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()
let escort: string
let escort2: string
beforeEach(async () => {
  escort = await shop.logIn('escort')
  escort2 = await shop.logIn('escort2')
})

const place = async (fields: Record<string, string | number> = {}) => (await shop.dev<{ order_id: number }>('order/place', fields)).order_id
const take = (token: string, order_id: number) => shop.post('/api/order/receive', { token, order_id })
const complete = (token: string, order_id: number) => shop.post('/api/order/completeReceive', { token, order_id })

async function listed(token: string, order_status: string, fields: Record<string, string | number> = {}) {
  const path = order_status === 'paid' ? '/api/order/canReceiveLists' : '/api/order/receiveLists'
  return (await shop.post<{ list: EscortOrder[] }>(path, { token, order_status, page: 1, limit: 10, ...fields })).data.list
}
const has = async (token: string, tab: string, id: number) => (await listed(token, tab)).some(({ order_id }) => order_id === id)

it('one escort takes an order and completes it; everybody sees the same order', async () => {
  const id = await place({ game: '星海远航', hours: 1.5, price: 33.33 })
  const [newest] = (await listed(escort, 'paid')).filter(({ goods_dailian_id }) => !goods_dailian_id)
  expect(newest).toMatchObject({ order_id: id, order_status: 1, nickname: '小满不加班', order_money: '50.00', num: '1.50' })
  expect(await has(escort2, 'paid', id)).toBe(true)

  const replies = await Promise.all([take(escort, id), take(escort2, id)])
  expect(replies.map(({ message }) => message).sort()).toEqual(['操作成功', '订单已被抢'])
  const [winner, loser] = replies[0]!.code === 0 ? [escort, escort2] : [escort2, escort]
  expect([await has(loser, 'paid', id), await has(loser, 'received', id), await has(winner, 'received', id)]).toEqual([false, false, true])

  expect(await complete(loser, id)).toMatchObject({ code: -1 })
  expect(await complete(winner, id)).toMatchObject({ code: 0 })
  expect([await has(winner, 'received', id), await has(winner, 'complete', id)]).toEqual([false, true])
})

it('an escort whose answers were lost asks again, and is paid once', async () => {
  const cash = async () => Number((await shop.post<Member>('/api/member/info', { token: escort })).data.balance_money)
  const before = await cash()
  const id = await place({ hours: 2, price: 50 })
  for (const ask of [take, take, complete, complete, take]) expect(await ask(escort, id)).toMatchObject({ code: 0 })
  expect(await has(escort, 'complete', id)).toBe(true)
  expect(await cash() - before).toBe(100)
})

it('an order that nobody pays for in time is closed', async () => {
  const id = await place({ paid: 'no' })
  expect([await has(escort, 'paid', id), (await take(escort, id)).code]).toEqual([false, -1])
  await shop.dev('clock/advance', { seconds: 1800 })
  expect(await shop.dev('order/pay', { order_id: id })).toEqual({ error: expect.any(String) })
  expect(await take(escort, id)).toMatchObject({ message: '订单已关闭' })
})

it('an order for one escort is neither shown to others nor taken by them, and stands above newer ones in the hall', async () => {
  const id = await place({ escort: 'escort2' })
  await place()
  expect([await has(escort, 'paid', id), (await listed(escort2, 'paid'))[0]!.order_id]).toEqual([false, id])
  expect(await take(escort, id)).toMatchObject({ message: '该订单已指定其他陪玩师' })
  expect(await take(escort2, id)).toMatchObject({ code: 0 })
})

it.each([
  [{ real_name: 'missing' }, '请先完成实名认证'],
  [{ deposit: 'unpaid' }, '请先缴纳保障服务'],
  [{ card: 'none' }, '请先缴纳会费'],
  [{ card: 'expired' }, '会员卡已过期，请续费后再抢单'],
])('an escort with %o gets no order', async (gates, message) => {
  const id = await place()
  await shop.dev('escort/gates', gates)
  expect(await take(escort, id)).toMatchObject({ code: -1, message })
  await shop.dev('escort/gates', {})
  expect(await take(escort, id)).toMatchObject({ code: 0 })
})

it('each tab counts its orders by game, and can show a single game', async () => {
  const open = [...await listed(escort, 'paid'), ...await listed(escort, 'paid', { page: 2 })]
  const { data } = await shop.post<OrderCategory[]>('/api/order/receiveCategorys', { token: escort, order_status: 'paid' })
  expect(data.reduce((sum, { num }) => sum + num, 0)).toBe(open.length)
  const { category_id, category_name, num } = data[0]!
  const narrowed = await listed(escort, 'paid', { category_id })
  expect([narrowed.length, new Set(narrowed.map(order => order.game_name))]).toEqual([num, new Set([category_name])])
})
