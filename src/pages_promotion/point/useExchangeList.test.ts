// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { openPage } from '@/testing/openPage'
import { scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { useExchangeList } from './useExchangeList'

const LIST = '/pointexchange/api/goods/page'

let shop: ScriptedShop
beforeEach(() => {
  shop = scriptShop()
  shop.answers[LIST] = ({ page }) => ({ list: Array.from({ length: 10 }, (_, at) => ({ id: Number(page) * 10 + at })) })
})

async function open(query = {}) {
  const { used: goods } = openPage(useExchangeList, { route: 'pages_promotion/point/goods_list', query })
  await goods.list.more()
  return goods
}
const lastAsked = () => shop.asked.findLast(({ path }) => path === LIST)!.fields

test('a tap on a tab that sorts reverses the last direction, whichever tab it is', async () => {
  const goods = await open()
  const sorted = []
  for (const tab of ['point', 'point', 'create_time', 'create_time', '', 'point'] as const) {
    goods.sortTabClick(tab)
    await flushPromises()
    sorted.push(`${lastAsked().order} ${lastAsked().sort}`)
  }
  expect(sorted).toEqual(['point asc', 'point desc', 'create_time asc', 'create_time desc', ' ', 'point asc'])
})

test('a list keeps its filter while it loads more, whatever is typed, marked or reset meanwhile', async () => {
  const goods = await open({ keyword: '杯', category_id: '7', coupon: '3' })
  goods.keyword = '帽'
  Object.assign(goods.range, { category_id: 8, min_point: 100 })
  await goods.list.more()
  const filter = { keyword: '杯', category_id: '7', min_point: '', max_point: '', coupon: '3', page: '2' }
  expect(lastAsked()).toMatchObject(filter)

  expect(goods.screenData()).toBe(true)
  await flushPromises()
  expect(lastAsked()).toMatchObject({ keyword: '帽', category_id: '8', min_point: '100', page: '1' })

  goods.resetData()
  await goods.list.more()
  expect(lastAsked()).toMatchObject({ category_id: '8', min_point: '100', page: '2' })
  goods.search()
  await flushPromises()
  expect(lastAsked()).toMatchObject({ category_id: '0', min_point: '', page: '1' })
})

test.each([
  [{ max_point: 0 }, '请输入最高价'],
  [{ min_point: -1 }, '筛选价格不能小于0'],
  [{ min_point: 10, max_point: 5 }, '最低价不能大于最高价'],
  [{ min_point: 10 }, undefined],
])('the message about a range of %o is: %s', async (range, fault) => {
  const goods = await open()
  Object.assign(goods.range, range)
  expect([goods.screenData(), shop.toasts[0]]).toEqual([!fault, fault])
})
