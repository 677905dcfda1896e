// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop } from '@/testing/scriptedShop'
import OrderPage from './order_detail.vue'
import PromotionPage from './promote.vue'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), goBack: vi.fn() }))

test('earnings that the shop refused to tell can be loaded again', async () => {
  const shop = scriptShop()
  logIn(7, { is_fenxiao: 1 })
  shop.answers['/fenxiao/api/fenxiao/detail'] = () => refuse('系统繁忙')
  const { view } = placeOnPage(PromotionPage)
  await flushPromises()
  expect(shop.toasts).toContain('系统繁忙')
  shop.answers['/fenxiao/api/fenxiao/detail'] = () => ({ total_commission: '23.44' })
  await view.get('header button').trigger('click')
  await flushPromises()
  expect(view.get('header').text()).toBe('累计收益 23.44 元')
})

test('a page that is opened without an order\'s number doesn\'t ask the shop for an order', async () => {
  const shop = scriptShop()
  logIn(7)
  placeOnPage(OrderPage)
  await flushPromises()
  expect(shop.count('/fenxiao/api/order/info')).toBe(0)
})
