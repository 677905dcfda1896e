// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { openPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import { useJielong } from './useJielong'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

test.each([
  ['waits for it', 1, () => {}],
  ['has looked at another page since', 0, ({ hide, show }: { hide: () => void, show: () => void }) => [hide(), show()]],
])('a member who asks for the checkout on a slow line and %s gets %i', async (_, opened, act) => {
  const shop = scriptShop()
  logIn(7)
  shop.answers['/jielong/api/Goods/jielongDetail'] = () => ({ info: { status: 1 }, list: [] })
  shop.answers['/jielong/api/Goods/jielongBuyPage'] = () => null
  shop.answers['/jielong/api/cart/goodsLists'] = () => []
  shop.answers['/jielong/api/cart/lists'] = () => [{ cart_id: 5, sku_id: 11, num: 1 }]
  const page = openPage(useJielong, { query: { jielong_id: '1' } })
  await flushPromises()
  const waiting = shop.hold('/jielong/api/cart/edit')
  page.used.cart.add({ sku_id: 11, goods_stock: 9 })
  const settled = page.used.settle()
  await flushPromises()
  act(page)
  waiting[0]!(null)
  await Promise.race([settled, vi.waitFor(() => expect(redirectTo).toHaveBeenCalled())])
  expect(redirectTo).toHaveBeenCalledTimes(opened)
  vi.mocked(redirectTo).mockClear()
})
