// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import type { Checkout } from '@/common/checkout/useCheckout'
import SheetPanel from '@/components/ui/SheetPanel.vue'
import { placeOnPage } from '@/testing/openPage'
import { scriptShop } from '@/testing/scriptedShop'
import CouponSheet from './CouponSheet.vue'

test.each([
  ['a member who taps before the coupons have come is asked to wait, and lost coupons are asked for again', undefined, [[], 1, ['优惠券加载中，请稍候']]],
  ['a member who confirms an empty sheet has chosen nothing, so that later coupons are used', [], [[], 0, []]],
  ['a member who confirms a coupon uses it', [{ coupon_id: 7 }], [[[7]], 0, []]],
])('%s', async (_, coupon_list, expected) => {
  const { toasts } = scriptShop()
  const checkout = { coupon_list, waiting: false, orderCreateData: { coupon: { coupon_id: 7 } }, calculate: vi.fn(), useCoupon: vi.fn() }
  const { view } = placeOnPage(CouponSheet, { props: { checkout: checkout as unknown as Checkout } })
  view.vm.open()
  await flushPromises()
  if (coupon_list) view.getComponent(SheetPanel).vm.$emit('confirm')
  expect([checkout.useCoupon.mock.calls, checkout.calculate.mock.calls.length, toasts]).toEqual(expected)
})
