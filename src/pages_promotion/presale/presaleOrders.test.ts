import { expect, test } from 'vitest'
import { refundStatus } from '@/types/order'
import type { PresaleOrderRecord } from '@/types/presale'
import { buttonsOf } from './presaleOrders'

const order = (changed: Partial<PresaleOrderRecord>) => ({
  order_status: 1, refund_status: refundStatus.none, is_deposit_back: 0, pay_start_time: 100, pay_end_time: 200,
  action: [{ action: 'refundDeposit', title: '退定金' }, { action: 'orderPayFinal', title: '付尾款' }], ...changed,
}) as PresaleOrderRecord

test.each([
  ['the last payment is still closed in the second in which its time begins', {}, 100, ['退定金', '(付尾款)']],
  ['the last payment is open one second later', {}, 101, ['退定金', '付尾款']],
  ['the last payment is open until the last second of its time', {}, 199, ['退定金', '付尾款']],
  ['the last payment is closed when its time is over', {}, 200, ['退定金', '(付尾款)']],
  ['a member who has asked for the deposit back can\'t make the last payment', { refund_status: refundStatus.asked }, 150, ['(付尾款)']],
  ['a member whose request for the deposit was refused can pay, or ask again', { refund_status: refundStatus.refused }, 150, ['退定金', '付尾款']],
  ['a deposit that the shop keeps can\'t be asked for', { is_deposit_back: 1 as const }, 150, ['付尾款']],
  ['a closed order can\'t be paid', { order_status: -1 as const, is_deposit_back: 1 as const }, 150, ['(付尾款)']],
])('%s', (_, changed, now, buttons) => {
  expect(buttonsOf(order(changed), now).map(({ title, disabled }) => disabled ? `(${title})` : title)).toEqual(buttons)
})
