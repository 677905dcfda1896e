// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import OrderList from './order_list.vue'

test.each([
  [{ point: 10, growth: 5, coupon_id: '1,2' }, '赠送:10积分、5成长值、优惠券x2'],
  [{ point: 0, growth: 5, coupon_id: '1' }, '赠送:5成长值 优惠券x1'],
  [{ point: 0, growth: 0, coupon_id: '1,2' }, '优惠券x2'],
  [{ point: 0, growth: 0, coupon_id: '' }, undefined],
])('a recharge with %o lists its gifts as "%s"', async (gifts, words) => {
  const shop = scriptShop()
  logIn(7)
  shop.answers['/memberrecharge/api/order/page'] = () => ({ list: [{ order_no: 'R1', create_time: 1, buy_price: '50.00', ...gifts }] })
  const { view } = placeOnPage(OrderList)
  await flushPromises()
  expect(view.findAll('article p')[1]?.text()).toBe(words)
})
