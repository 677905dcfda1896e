/** The shop's gifts to new members. */
import type { RegisterReward } from '@/types/login'
import { moneyText } from '../../desk/money'
import { shop } from '../../desk/shop'
import { couponType } from '../coupon/couponTypes'
import { award } from '../memberaccount/award'
import type { Account } from '../member/members'

const reward = { point: 100, growth: 0, balance: 5_00, coupon: 1 }

export function welcome(member: Account) {
  award(member, reward, { from_type: 'register', remark: '新会员注册' })
}

shop.forAnyone('/memberregister/api/Config/Config', () => {
  const { coupon_name, type, off, at_least } = couponType(reward.coupon)!
  const value: RegisterReward = {
    point: reward.point, growth: reward.growth, balance: moneyText(reward.balance),
    coupon_list: [{ coupon_name, type, money: moneyText(off), at_least: moneyText(at_least) }],
  }
  return { is_use: 1 as const, value }
})
