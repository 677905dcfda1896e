/*
 * Tells anyone, logged in or not, which growth levels there are and what given coupons are worth.
 */
import { moneyText } from '../../desk/money'
import { shop } from '../../desk/shop'
import { couponType } from '../coupon/couponTypes'
import { growthLevels } from '../member/levels'

shop.forAnyone('/api/memberlevel/lists', () => growthLevels)

shop.forAnyone('/coupon/api/coupon/couponbyid', form => form.text('id').split(',').flatMap(id => {
  // An unknown id yields an empty array, which flatMap drops, so the answer can be shorter than
  // the list of ids.
  const type = couponType(Number(id))
  if (!type) return []
  const { coupon_name, off } = type
  // For a reward, `off` is an amount that moneyText formats; for other types it's a discount with
  // two decimals.
  return [type.type === 'reward' ? { coupon_name, type: 'reward' as const, money: moneyText(off) } : { coupon_name, type: 'discount' as const, discount: off.toFixed(2) }]
}))
