// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { withSku } from '@/common/goods/record'
import { leaveFor } from '@/common/page/navigation'
import { openPage } from '@/testing/openPage'
import { interrupt, logIn, logOut, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { useExchangeItem } from './useExchangeItem'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), leaveFor: vi.fn() }))

const DETAIL = '/pointexchange/api/goods/detail'
const POINTS = '/api/memberaccount/info'
const MALL = '/pages_promotion/point/list'
const spec = (sku_id: number, spec_value_name: string) => JSON.stringify([{ spec_name: '颜色', spec_value_name, sku_id }])
const red = { id: 3, exchange_id: 501, type: 1, goods_id: 9, sku_id: 11, name: '帽子', point: 100, stock: 5, sku_image: 'red.jpg', sku_spec_format: spec(11, '红') }
const blue = { ...red, sku_id: 12, point: 300, stock: 2, image: 'red.jpg', sku_image: 'blue.jpg', sku_spec_format: spec(12, '蓝') }

let shop: ScriptedShop
beforeEach(() => {
  vi.mocked(leaveFor).mockClear()
  shop = scriptShop()
  shop.answers[DETAIL] = () => red
  shop.answers[POINTS] = () => ({ point: 250 })
  logIn(7)
})

async function open(query: Record<string, string> = { id: '3' }) {
  const opened = openPage(useExchangeItem, { route: 'pages_promotion/point/detail', query })
  await flushPromises()
  return { ...opened, item: opened.used }
}

test('each time the page is shown it has the present points and stock, and the chosen SKU stays', async () => {
  const { item, page, show } = await open()
  expect([page.title, item.record.data?.stock, item.isLogin, item.isTooDear]).toEqual(['帽子', 5, true, false])

  item.refresh(withSku(item.record.data!, blue))
  expect([item.record.data?.sku_spec_format[0]?.spec_value_name, item.isTooDear]).toEqual(['蓝', true])

  shop.answers['/pointexchange/api/goods/goodsSku'] = () => [red, { ...blue, stock: 1 }]
  shop.answers[POINTS] = () => ({ point: 300 })
  show()
  await flushPromises()
  expect(item.record.data).toMatchObject({ sku_id: 12, stock: 1, sku_image: 'blue.jpg' })
  expect(item.isTooDear).toBe(false)

  shop.answers[POINTS] = () => refuse('忙')
  delete shop.answers[DETAIL]
  show()
  await flushPromises()
  expect([item.record.data?.stock, item.isLogin]).toEqual([1, true])
  expect(shop.toasts).toEqual([])
})

test('a member whose points can\'t be loaded is asked to log in, and a login loads them again', async () => {
  shop.answers[POINTS] = () => refuse('积分账户异常')
  const { item } = await open()
  expect([item.record.data?.id, item.isLogin, shop.toasts]).toEqual([3, false, ['积分账户异常']])

  logOut()
  await flushPromises()
  shop.answers[POINTS] = () => ({ point: 99 })
  logIn(8)
  await flushPromises()
  expect([item.isLogin, item.isTooDear]).toEqual([true, true])
})

test('an item that has gone leads to the mall; one that failed to load can be loaded again', async () => {
  vi.useFakeTimers()
  shop.answers[DETAIL] = () => interrupt()
  const { item } = await open()
  expect([item.record.failed, item.record.loading]).toEqual([true, false])

  for (const gone of [() => refuse('商品已下架'), () => []]) {
    shop.answers[DETAIL] = gone
    void item.record.load()
    await vi.advanceTimersByTimeAsync(999)
    expect(leaveFor).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(leaveFor).toHaveBeenCalledWith(MALL)
    vi.mocked(leaveFor).mockClear()
  }
  expect(shop.toasts[0]).toBe('商品已下架')

  await open({})
  await vi.advanceTimersByTimeAsync(0)
  expect(leaveFor).toHaveBeenCalledWith(MALL)
  vi.useRealTimers()
})
