/** Adds up the chosen lines of a cart, at the checkout's prices but without delivery. */
import type { CartCalculation } from '@/types/cart'
import { moneyText } from '../../desk/money'
import { shop } from '../../desk/shop'
import { couponFrom, refusalOf } from '../coupon/coupons'
import { couponType, couponTypes } from '../coupon/couponTypes'
import { wareById } from '../goods/catalogue'
import { quote, reductionLevels, type Choice } from '../ordercreate/quote'

shop.forMember('/api/cartcalculate/calculate', (form, member): CartCalculation | null => {
  const asked = Object.values(form.json('sku_ids')) as { sku_id: number, num: number }[]
  const lines = asked.flatMap(({ sku_id, num }) => {
    const ware = wareById(Number(sku_id))
    return ware ? [{ ware, num: Number(num), form_data: '' }] : []
  })
  if (!lines.length) return null
  // Coupons that the member has yet to take get numbers below 0.
  const offered = couponTypes()
    .filter(type => !type.hidden && !refusalOf(type, member))
    .map(type => couponFrom(type, member.member_id, -type.coupon_type_id))
  const choice: Choice = { member, lines, coupon_id: 0, usesPoints: false, delivery: '', invoice: 0, card_unit: '', goodsCards: {}, offered }
  const best = quote(choice).coupons[0]
  const { money, pay } = quote({ ...choice, coupon_id: best?.coupon_id ?? 0 })
  const type = best && couponType(best.coupon_type_id)!
  return {
    goods_money: moneyText(money.goods), coupon_money: moneyText(money.coupon),
    promotion_money: moneyText(money.promotion), order_money: moneyText(pay),
    goods_list: lines.map(({ ware: { sku } }) => ({ sku_id: sku.sku_id, promotion: { manjian: { rule_json: JSON.stringify(reductionLevels) } } })),
    ...best && type && {
      coupon_info: {
        coupon_type_id: type.coupon_type_id, receive_type: best.coupon_id < 0 ? 'wait' : '', coupon_money: moneyText(money.coupon),
        coupon_name: best.coupon_name, type: best.type, ...best.type === 'reward' ? { money: moneyText(best.off) } : { discount: best.off },
        discount_limit: moneyText(best.most), at_least: moneyText(best.at_least),
        validity_type: best.coupon_id < 0 && type.fixed_term ? 1 : best.end_time ? 0 : 2, end_time: best.end_time, fixed_term: type.fixed_term,
      },
    },
  }
})
