import { expect, test } from 'vitest'
import { timeTurnTimeStamp } from '@/common/values/time'
import { benefitsOf } from './benefits'

test.each([
  [{}, []],
  [{ balance: '8.80' }, ['内含8.80元']],
  [{ coupon_type: 'random', validity_type: 1, fixed_term: 7 }, ['无门槛优惠券', '领取之日起7天内有效']],
  [{ coupon_type: 'reward', at_least: '99.50', money: '20.00' }, ['满99.5减20', '长期有效']],
  [{ coupon_type: 'reward', at_least: '0.00', money: '10.00', end_time: 0 }, ['无门槛减10元', '长期有效']],
  [
    { coupon_type: 'discount', at_least: '100.00', discount: '8.50', discount_limit: '50.00', end_time: timeTurnTimeStamp('2026-01-01') },
    ['满100元 8.5折', '最多优惠50元', '2026-01-01 00:00:00到期'],
  ],
  [{ coupon_type: 'discount', at_least: '0.00', discount: '9.00', discount_limit: '0.00' }, ['9折', '长期有效']],
] as const)('an item with %o reads %o', (item, lines) => {
  expect(benefitsOf(item)).toEqual(lines)
})
