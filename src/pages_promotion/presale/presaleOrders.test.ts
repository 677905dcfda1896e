import { expect, test } from 'vitest'
import type { PresaleOrderRecord } from '@/types/presale'
import { buttonsOf } from './presaleOrders'

const order = (changed: Partial<PresaleOrderRecord>) => ({
  order_status: 1, refund_status: 0, is_deposit_back: 0, pay_start_time: 100, pay_end_time: 200,
  action: [{ action: 'refundDeposit', title: '退定金' }, { action: 'orderPayFinal', title: '付尾款' }], ...changed,
}) as PresaleOrderRecord

test.each([
  ['in the second in which its window begins', {}, 100, ['退定金', '(付尾款)']],
  ['from then on', {}, 101, ['退定金', '付尾款']],
  ['until its last second', {}, 199, ['退定金', '付尾款']],
  ['when that is over', {}, 200, ['退定金', '(付尾款)']],
  ['while the deposit is asked for', { refund_status: 1 as const }, 150, ['(付尾款)']],
  ['once that was refused', { refund_status: -1 as const }, 150, ['退定金', '付尾款']],
  ['where the deposit is kept', { is_deposit_back: 1 as const }, 150, ['付尾款']],
  ['when it is closed', { order_status: -1 as const, is_deposit_back: 1 as const }, 150, ['(付尾款)']],
])('the buttons of a presale order %s', (_, changed, now, buttons) => {
  expect(buttonsOf(order(changed), now).map(({ title, disabled }) => disabled ? `(${title})` : title)).toEqual(buttons)
})
