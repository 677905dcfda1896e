// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { interrupt, logIn, scriptShop } from '@/testing/scriptedShop'
import type { CouponTypeInfo } from '@/types/coupon'
import CouponPage from './coupon_receive.vue'

const RECEIVE = '/coupon/api/coupon/receive'

test.each([
  ['once', 1, '该优惠券领取已达到上限！'],
  ['several times', 3, '领取'],
])('a coupon that a member may have %s is offered as long as they can take it, also after a lost answer', async (_, max_fetch, then) => {
  const shop = scriptShop()
  logIn(7)
  let member_coupon_num = 0
  shop.answers['/coupon/api/coupon/typeinfo'] = () =>
    ({ coupon_type_id: 2, type: 'reward', money: '5.00', count: 100, lead_count: 3, max_fetch, member_coupon_num }) as CouponTypeInfo
  shop.answers[RECEIVE] = () => (member_coupon_num++, interrupt())
  const { view } = placeOnPage(CouponPage, {}, { query: { coupon_type_id: '2' } })
  await flushPromises()
  const button = view.get('.main-button')
  expect(button.text()).toBe('领取')
  await button.trigger('click')
  await button.trigger('click')
  await vi.waitFor(() => expect(button.text()).toBe(then))
  expect(shop.count(RECEIVE)).toBe(1)
})
