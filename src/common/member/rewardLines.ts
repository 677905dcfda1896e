/** The gifts that a member gets, line by line. */
import type { Award } from '@/types/gift'
import type { RegisterReward } from '@/types/login'
import type { Route } from '../page/pageTable'

export interface RewardLine {
  name?: string
  amount: string
  unit: string
  use: string
  /** The page on which the member finds the reward. */
  page: Route
}

const pages = {
  point: '/pages_tool/member/point_detail',
  balance: '/pages_tool/member/balance_detail',
  growth: '/pages_tool/member/level',
  coupon: '/pages_tool/member/coupon',
} as const

const SPENDING = '用于下单时抵现或兑换商品等'
const number = (value: unknown) => String(Number(value) || 0)

/** Without decimals that say nothing: "10.00" is 10, "10.50" stays. */
const short = (value: unknown) => {
  const [whole = '', part] = String(value ?? '').split('.')
  return Number(part) > 0 ? String(value) : whole
}

/** How each gift writes its amounts. */
const manners = {
  festival: { point: String, packet: short, discount: short, pointUse: '用于参与活动购买商品时抵扣' },
  birthday: { point: number, packet: number, discount: (rate: unknown) => String(rate ?? ''), pointUse: SPENDING },
}

export function giftLines({ point, balance_type, balance, balance_money, coupon_list }: Award, gift: keyof typeof manners): RewardLine[] {
  const manner = manners[gift]
  const cash = balance_type === 1
  const packet = cash ? balance_money : balance
  const couponAmounts: Record<string, (coupon: NonNullable<Award['coupon_list']>[number]) => Pick<RewardLine, 'amount' | 'unit'>> = {
    reward: ({ money }) => ({ amount: number(money), unit: '元优惠劵' }),
    discount: ({ discount }) => ({ amount: manner.discount(discount), unit: '折' }),
  }
  return [
    ...Number(point) > 0 ? [{ amount: manner.point(point), unit: '积分', use: manner.pointUse, page: pages.point }] : [],
    ...Number(packet) > 0 ? [{ amount: manner.packet(packet), unit: '元红包', use: cash ? '可提现红包' : '不可提现红包', page: pages.balance }] : [],
    ...(Array.isArray(coupon_list) ? coupon_list : []).map(coupon =>
      ({ ...couponAmounts[coupon.type]?.(coupon) ?? { amount: '', unit: '' }, use: SPENDING, page: pages.coupon })),
  ]
}

export function registerLines({ point, growth, balance, coupon_list }: Partial<RegisterReward> = {}): RewardLine[] {
  return [
    ...([
      ['积分奖励', point, '积分', SPENDING, pages.point],
      ['成长值', growth, '成长值', '用于提升会员等级', pages.growth],
      ['红包奖励', balance, '元', '不可提现下单时可用', pages.balance],
    ] as const).filter(([, amount]) => Number(amount) > 0)
      .map(([name, amount, unit, use, page]) => ({ name, amount: number(amount), unit, use, page })),
    ...(Array.isArray(coupon_list) ? coupon_list : []).map(coupon =>
      ({ name: '优惠券奖励', amount: coupon.coupon_name, unit: '', use: couponTerms(coupon), page: pages.coupon })),
  ]
}

const couponTerms = ({ type, discount, money, at_least }: NonNullable<RegisterReward['coupon_list']>[number]) =>
  `${Number(at_least) > 0 ? `满${number(at_least)}` : '无门槛，'}${type === 'discount' ? `打${number(discount)}折` : `减${number(money)}`}`
