// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import type { OrderData } from '@/types/order'
import OrderLines from './OrderLines.vue'

test.each([{}, { order_goods: [] }])('an order for which the shop names no goods has no empty card: %j', order => {
  expect(placeOnPage(OrderLines, { props: { order: order as unknown as OrderData } }).view.find('.card').exists()).toBe(false)
})
