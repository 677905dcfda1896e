import { expect, test } from 'vitest'
import type { Answer } from '@/types/endpoints'
import type { RankPeriod } from '@/types/rank'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

const ranking = async (period: RankPeriod, category_id: number, limit = 10) =>
  (await shop.post<Answer<'/api/rank/escort'>>('/api/rank/escort', { category_id, period, limit })).data.ranking!

test('an order counts from the moment it is taken, in each period until the period ends', async () => {
  const ofEscort = async (period: RankPeriod) => (await ranking(period, 8)).filter(({ nickname }) => nickname === '沈知意')
  // A Thursday noon in the shop's time zone.
  await shop.dev('clock/set', { time: '2026-10-15T12:00:00+08:00' })
  const token = await shop.logIn('escort')
  const { order_id } = await shop.dev<{ order_id: number }>('order/place', { from: 'user', game: '星海远航', hours: 1, price: 30, paid: 'yes' })
  expect(await ofEscort('total')).toEqual([])
  expect((await shop.post('/api/order/receive', { token, order_id })).code).toBe(0)
  expect(await ofEscort('day')).toMatchObject([{ order_count: 1, complete_count: 0, in_progress_count: 1 }])
  await shop.post('/api/order/completeReceive', { token, order_id })

  const counted = async () => (await Promise.all((['day', 'week', 'month', 'total'] as const).map(ofEscort))).map(rows => rows.length)
  const later = async (days: number) => {
    await shop.dev('clock/advance', { seconds: days * 86_400 })
    return counted()
  }
  expect([await counted(), await later(1), await later(3), await later(13)]).toEqual([[1, 1, 1, 1], [0, 1, 1, 1], [0, 0, 1, 1], [0, 0, 0, 1]])
  expect((await ofEscort('total'))[0]).toMatchObject({ complete_count: 1, in_progress_count: 0 })
})

test('the busiest escort comes first, with a link to their service in this game', async () => {
  const rows = await ranking('total', 72)
  expect(rows.map(({ order_count }) => order_count)).toEqual(rows.map(({ order_count }) => order_count).sort((one, other) => other - one))
  expect(rows[0]).toMatchObject({ nickname: '程野', goods_id: 328 })
})

test('an escort\'s card never shows more recent orders than the escort has taken in all', async () => {
  const games = await shop.post<{ category_id: number }[]>('/api/goodscategory/tree', { level: 1 })
  const rows = (await Promise.all(games.data.map(({ category_id }) => ranking('total', category_id, 100)))).flat()
  const { data: { list } } = await shop.post<Answer<'/api/goods/memberDlGoodsLists'>>('/api/goods/memberDlGoodsLists', { page_size: 100 })
  for (const { goods_name, receive_order_count_30d } of list!) {
    const all = rows.filter(({ nickname }) => nickname === goods_name).reduce((sum, { order_count }) => sum + order_count, 0)
    expect([goods_name, receive_order_count_30d! > 0, all > receive_order_count_30d!]).toEqual([goods_name, true, true])
  }
})
