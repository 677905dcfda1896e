/** The coupons that members hold. An order uses one up unless it is closed again. */
import { orderStatus } from '@/types/order'
import { days, newId, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { accountNamed, ownOf, type Account } from '../member/members'
import { allOrders } from '../order/book'

export interface Coupon {
  coupon_id: number
  member_id: number
  coupon_name: string
  /** Cents off, or for "discount" what is left to pay of ten, such as 8.5, and the most that this takes off. */
  type: 'reward' | 'discount'
  off: number
  most: number
  /** Cents from which it counts; 0 for any. */
  at_least: number
  /** Seconds; 0 never ends. */
  end_time: number
  /** Only these goods count for it; empty for all. */
  goods: number[]
}

const usual = () => ({ member_id: 1001, type: 'reward' as const, most: 0, at_least: 0, end_time: 0, goods: [] })

const held = remember(() => ({
  coupons: ([
    { coupon_name: '新人见面礼', off: 5_00, end_time: now() + days(7) },
    { coupon_name: '数码外设满减券', off: 30_00, at_least: 299_00, end_time: now() + days(30), goods: [101, 102, 105, 106, 107, 108, 109, 110, 111] },
    { coupon_name: '周末 85 折', type: 'discount', off: 8.5, most: 40_00, at_least: 100_00, end_time: now() + days(3) },
    { coupon_name: '生日礼券', off: 20_00, at_least: 100_00, end_time: now() - days(2) },
  ] as Partial<Coupon>[]).map((coupon, index) => ({ coupon_id: index + 1, ...usual(), ...coupon }) as Coupon),
}))

const isUsed = ({ coupon_id }: Coupon) =>
  allOrders().some(({ order_status, purchase }) => purchase?.coupon_id === coupon_id && order_status !== orderStatus.closed)

export const couponsOf = (member: Account) => ownOf(member, held.coupons)

/** What a coupon takes off a purchase, in cents; 0 where it can't be used. `paid` is what each goods of it costs. */
export function worthOf(coupon: Coupon, paid: { goods_id: number, cents: number }[]): number {
  if ((coupon.end_time && coupon.end_time <= now()) || isUsed(coupon)) return 0
  const cents = paid.filter(({ goods_id }) => !coupon.goods.length || coupon.goods.includes(goods_id)).reduce((sum, line) => sum + line.cents, 0)
  if (!cents || cents < coupon.at_least) return 0
  const off = coupon.type === 'reward' ? coupon.off : Math.round(cents * (10 - coupon.off) / 10)
  return Math.min(off, coupon.most || off, cents)
}

control('coupon/give', 'A member gets a coupon for some yuan off.', { account: 'user', off: 10, at_least: 0 }, ({ account, off, at_least }) => {
  const { member_id } = accountNamed(account)
  held.coupons.push({
    ...usual(), coupon_id: newId(), member_id, coupon_name: '店铺优惠券', off: Math.round(off * 100), at_least: Math.round(at_least * 100),
  })
})
