// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import CouponPage from './coupon.vue'

test('a member sees each of their coupons, also where the shop gives them no numbers', async () => {
  const shop = scriptShop()
  logIn(7)
  const coupon = { coupon_type_id: 3, coupon_name: '满减券', type: 'reward', money: '5.00', at_least: '0.00', state: 1 }
  shop.answers['/coupon/api/coupon/memberpage'] = () => ({ list: [coupon, coupon, { ...coupon, money: '8.00' }] })
  const { view } = placeOnPage(CouponPage)
  await flushPromises()
  expect(view.findAll('button').filter(button => button.text() === '去使用')).toHaveLength(3)
})
