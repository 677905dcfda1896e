// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { openPage } from '@/testing/openPage'
import { refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { useRanking } from './useRanking'

const RANK = '/api/rank/escort'
const ledBy = (dailian_id: number, category_name = '') => ({ ranking: [{ dailian_id }], category: { category_name } })

let shop: ScriptedShop
beforeEach(() => {
  shop = scriptShop()
  shop.answers[RANK] = () => ledBy(1)
})

async function open(query: Record<string, string> = {}) {
  const opened = openPage(useRanking, { query })
  await flushPromises()
  return { ...opened, rank: opened.used, ids: () => opened.used.ranking.map(({ dailian_id }) => dailian_id) }
}

test('the page shows the link\'s name for the game until the shop has sent its own', async () => {
  expect((await open()).rank.categoryName).toBe('地铁护航')
  shop.answers[RANK] = () => ledBy(1, '峰境传说')
  const { rank } = await open({ category_id: '3', category_name: '峰境' })
  expect(shop.sent(RANK).at(-1)).toMatchObject({ category_id: '3', period: 'total', limit: '10' })
  rank.switchPeriod('day')
  expect(rank.categoryName).toBe('峰境传说')
})

test('a late ranking never shows under another period, and a tap on the chosen period loads nothing', async () => {
  const { rank, ids } = await open()
  const waiting = shop.hold(RANK)
  rank.switchPeriod('day')
  rank.switchPeriod('week')
  rank.switchPeriod('week')
  expect(ids()).toEqual([])
  waiting[1]!(ledBy(7))
  waiting[0]!(ledBy(9))
  await flushPromises()
  expect([ids(), shop.count(RANK), rank.periodWord]).toEqual([[7], 3, '本周'])
})

test('a refused ranking isn\'t shown as an empty one, and leaves the ranking that is there', async () => {
  const { rank, ids, pullDown } = await open()
  shop.answers[RANK] = () => refuse('榜单整理中')
  pullDown()
  await flushPromises()
  delete shop.answers[RANK]
  pullDown()
  await flushPromises()
  expect([ids(), shop.toasts]).toEqual([[1], ['榜单整理中', '网络错误，请稍后重试']])
  rank.switchPeriod('month')
  await flushPromises()
  expect([ids(), rank.board.failed]).toEqual([[], true])
})
