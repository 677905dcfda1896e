import type { CouponTypeInfo, MemberCoupon } from '@/types/coupon'
import { moneyText } from '../../desk/money'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import type { Account } from '../member/members'
import { couponsOf, heldOf, isExpired, isUsed, refusalOf, takeCoupon, takenOf, usableCoupons, type Coupon } from './coupons'
import { couponType, couponTypes, type CouponType, type Terms } from './couponTypes'

const termsOf = ({ coupon_type_id, coupon_name, type, shared, off, most, at_least, goods }: Terms) => ({
  coupon_type_id, coupon_name, type: shared ? 'divideticket' as const : type, ...type === 'reward' ? { money: moneyText(off) } : { discount: off.toFixed(2) },
  at_least: moneyText(at_least), discount_limit: moneyText(most), goods_type_name: goods.length ? '指定商品可用' : '全场商品可用',
  use_channel: 'online', use_channel_name: '线上使用', use_store: 'all', use_store_name: '',
})

const typeInfo = (type: CouponType, visitor?: Account): CouponTypeInfo => ({
  ...termsOf(type), goods_type: type.goods.length ? 2 : 1, validity_type: type.fixed_term ? 1 : type.end_time ? 0 : 2,
  end_time: type.end_time, fixed_term: type.fixed_term, count: type.count, lead_count: takenOf(type), max_fetch: type.max_fetch,
  member_coupon_num: visitor ? heldOf(type, visitor) : 0, received_type: refusalOf(type) ?? '', status: refusalOf(type) === 'expire' ? 2 : 1,
  qrcode: `upload/code/coupon-${type.coupon_type_id}.png`,
})

const kinds: Record<string, (type: CouponType) => boolean> = {
  reward: ({ type, at_least }) => type === 'reward' && at_least > 0, discount: ({ type }) => type === 'discount', no_threshold: ({ at_least }) => !at_least,
}

shop.forAnyone('/coupon/api/coupon/typepagelists', (form, visitor) => {
  const wanted = kinds[form.text('type')] ?? (() => true)
  return pageOf(couponTypes().filter(type => !type.hidden && wanted(type)).map(type => typeInfo(type, visitor)), form)
})

shop.forAnyone('/coupon/api/coupon/typeinfo', (form, visitor) => {
  const type = couponType(form.number('coupon_type_id'))
  return type ? typeInfo(type, visitor) : refuse('优惠券不存在')
})

const words = { out: '来迟了，优惠券已被领完', expire: '该优惠券活动已结束', limit: '您已达到该优惠券的领取上限' }

shop.forMember('/coupon/api/coupon/receive', (form, member) => {
  const type = couponType(form.number('coupon_type_id')) ?? refuse('优惠券不存在')
  const refusal = refusalOf(type, member)
  if (refusal) refuse(words[refusal], -1, { is_exist: heldOf(type, member) ? 1 : 0, type: refusal })
  takeCoupon(type, member)
  return { is_exist: 1 as const, type: '' as const }
})

shop.forMember('/coupon/api/coupon/receivedNum', (form, member) => heldOf(couponType(form.number('coupon_type_id')) ?? refuse('优惠券不存在'), member))

const stateOf = (coupon: Coupon): MemberCoupon['state'] => isUsed(coupon) ? 2 : isExpired(coupon) ? 3 : 1

shop.forMember('/coupon/api/coupon/num', (_, member) => usableCoupons(member))

/** `related_id` asks for one coupon, or for all of one type. */
shop.forMember('/coupon/api/coupon/memberpage', (form, member) => {
  const related = form.number('related_id')
  const found = couponsOf(member).filter(coupon => stateOf(coupon) === form.number('state') && (!related || [coupon.coupon_id, coupon.coupon_type_id].includes(related)))
  return pageOf(found.reverse().map(coupon =>
    ({ ...termsOf(coupon), coupon_id: coupon.coupon_id, end_time: coupon.end_time, state: stateOf(coupon) })), form)
})
