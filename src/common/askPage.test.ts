import { expect, test } from 'vitest'
import { refuse, scriptShop } from '@/testing/scriptedShop'
import { askPage } from './askPage'

const PATH = '/api/order/lists'
const asked = { page: 1, page_size: 10, order_status: 'all', searchText: '', order_id: 0 }

test.each([
  [null, {}], [[], {}], [{}, {}], ['', {}], [undefined, {}], [{ list: null, auto_close: '60' }, { auto_close: 60 }], [{ list: {}, page_count: '0' }, { page_count: 0 }],
])('where the shop has accepted, %j is an empty page', async (data, rest) => {
  const shop = scriptShop()
  shop.answers[PATH] = () => data
  expect(await askPage(PATH, asked)).toEqual({ list: [], ...rest })
  expect(shop.toasts).toEqual([])
})

test('a refused page isn\'t an empty one, and the member is told, unless the list has begun anew', async () => {
  const shop = scriptShop()
  shop.answers[PATH] = () => refuse('系统维护中')
  expect([await askPage(PATH, asked, () => false), shop.toasts]).toEqual([undefined, []])
  expect([await askPage(PATH, asked), shop.toasts]).toEqual([undefined, ['系统维护中']])
})
