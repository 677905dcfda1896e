/** The levels that members reach or buy. */
import type { Member, MemberLevel } from '@/types/member'

interface Level extends MemberLevel {
  /** 0 is earned by growth, anything else a paid card. */
  level_type: number
}

export const earnedLevel: Level = {
  level_id: 1, level_type: 0, level_name: '普通会员', remark: '购物积分 1 倍', is_free_shipping: 0,
  consume_discount: 100, point_feedback: 1, charge_rule: '',
}

export const escortCard: Level = {
  level_id: 11, level_type: 1, level_name: '陪玩师会员', remark: '可在接单大厅抢单', is_free_shipping: 0,
  consume_discount: 95, point_feedback: 2, charge_rule: JSON.stringify({ month: '29.90', quarter: '79.90', year: '288.00' }),
}

/** Offered to buyers with what they buy. */
export const buyerCard: Level = {
  level_id: 12, level_type: 1, level_name: '畅玩会员', remark: '会员商品 95 折', is_free_shipping: 0,
  consume_discount: 95, point_feedback: 2, charge_rule: JSON.stringify({ week: '4.90', month: '12.90', quarter: '32.90', year: '98.00' }),
}

/** The member fields that tell a level; `expiry` is 0 for one that stays. */
export const withLevel = ({ level_type, ...level }: Level, expiry: number) => ({
  member_level: level.level_id,
  member_level_name: level.level_name,
  member_level_type: level_type,
  level_expire_time: expiry,
  member_level_info: level,
}) satisfies Partial<Member>
