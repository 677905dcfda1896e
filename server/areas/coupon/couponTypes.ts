/** The coupons that the shop gives out. */
import { dayEnd, days, newId, now } from '../../desk/clock'
import { remember } from '../../desk/memory'

/** The terms that all coupons of a type share. */
export interface Terms {
  coupon_type_id: number
  coupon_name: string
  /** A "reward" takes `off` cents off. A "discount" leaves `off` tenths to pay, such as 8.5, and takes off `most` cents at most. */
  type: 'reward' | 'discount'
  /** The coupon is a share of one that friends have split. */
  shared?: boolean
  off: number
  most: number
  /** The lowest sum for which a coupon can be used, in cents; 0 for any. */
  at_least: number
  /** The goods that count towards this sum, and become cheaper; empty for all. */
  goods: number[]
}

export interface CouponType extends Terms {
  /** How many there are, and how many of them were taken before the shop opened. */
  count: number
  taken: number
  /** How many one member may have; 0 for no limit. */
  max_fetch: number
  /** The time in seconds until which members can take a coupon; 0 for no limit. */
  end_time: number
  /** How many days a coupon lasts after it was taken. With 0 it lasts until `end_time`. */
  fixed_term: number
  /** The coupon centre doesn't show it: members get it from the shop, or by a link. */
  hidden?: boolean
}

const digital = [101, 102, 105, 106, 107, 108, 109, 110, 111]
const usual = () => ({ type: 'reward' as const, most: 0, at_least: 0, goods: [], count: 1000, taken: 0, max_fetch: 1, end_time: 0, fixed_term: 30 })

const known = remember(() => ({
  types: ([
    { coupon_name: '新人见面礼', off: 5_00, fixed_term: 7, hidden: true },
    { coupon_name: '数码外设满减券', off: 30_00, at_least: 299_00, goods: digital, taken: 412 },
    { coupon_name: '周末 85 折', type: 'discount', off: 8.5, most: 40_00, at_least: 100_00, fixed_term: 3, taken: 88 },
    { coupon_name: '生日礼券', off: 20_00, at_least: 100_00, hidden: true },
    { coupon_name: '潮流穿搭券', off: 25_00, at_least: 150_00, goods: [141, 142, 143, 144], taken: 230, end_time: dayEnd(6), fixed_term: 0 },
    { coupon_name: '零食补给券', off: 8_00, at_least: 59_00, goods: [104, 121, 122, 123, 124, 125], max_fetch: 3, taken: 655 },
    { coupon_name: '限量无门槛券', off: 10_00, count: 200, taken: 200 },
    { coupon_name: '玩偶手办 9 折', type: 'discount', off: 9, goods: [103, 131, 132, 133, 134], max_fetch: 0, fixed_term: 0, taken: 17 },
    { coupon_name: '周年庆预热券', off: 15_00, at_least: 99_00, end_time: now() - days(1), taken: 803 },
    { coupon_name: '好友助力券', off: 10_00, at_least: 59_00, hidden: true },
  ] as Partial<CouponType>[]).map((type, index) => ({ coupon_type_id: index + 1, ...usual(), ...type }) as CouponType),
}))

export const couponTypes = (): readonly CouponType[] => known.types
export const couponType = (id: number) => known.types.find(({ coupon_type_id }) => coupon_type_id === id)

export function newCouponType(type: Partial<CouponType>): CouponType {
  const made = { coupon_type_id: newId(), ...usual(), hidden: true, ...type } as CouponType
  known.types.push(made)
  return made
}
