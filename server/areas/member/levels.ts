/** The levels that members reach or buy. */
import type { GrowthLevel, Member, MemberCardLevel, MemberLevel } from '@/types/member'

const plain = {
  is_free_shipping: 0, consume_discount: 100, point_feedback: 1, charge_rule: '', remark: '',
  level_picture: '', bg_color: '#8a6d4b', level_text_color: '#ffffff', send_point: 0, send_balance: 0, send_coupon: '',
} as const

const step = (level_id: number, level_name: string, growth: number, known: Partial<GrowthLevel> = {}): GrowthLevel =>
  ({ ...plain, level_id, level_name, growth, is_default: growth ? 0 : 1, ...known })

/** The levels by growth. Every member begins at the first one. */
export const growthLevels: GrowthLevel[] = [
  step(1, '普通会员', 0, { remark: '购物积分 1 倍', bg_color: '#6f7f95' }),
  step(2, '白银会员', 1000, { bg_color: '#5c6b82', point_feedback: 2, send_point: 200 }),
  step(3, '黄金会员', 3000, { bg_color: '#9a6b14', point_feedback: 3, send_point: 500, send_balance: 10 }),
  step(4, '铂金会员', 8000, { bg_color: '#3f4d8f', point_feedback: 4, send_point: 1000, send_balance: 30, send_coupon: '1,2' }),
  step(5, '钻石会员', 20000, { bg_color: '#2b2440', point_feedback: 5, send_point: 3000, send_balance: 88, send_coupon: '1,2' }),
]
export const earnedLevel = growthLevels[0]!
export const levelAt = (growth: number) => growthLevels.findLast(level => level.growth <= growth) ?? earnedLevel

const card = (level_id: number, level_name: string, prices: Record<string, string>, known: Partial<MemberCardLevel>) =>
  ({ ...plain, level_id, level_name, charge_rule: JSON.stringify(prices), charge_type: 0, ...known }) satisfies MemberCardLevel

export const escortCard = card(6, '陪玩师会员', { month: '29.90', quarter: '79.90', year: '288.00' }, {
  remark: '可在接单大厅抢单', consume_discount: 95, point_feedback: 2, bg_color: '#2b2440', level_text_color: '#f3d9a4',
})

/** The card that a checkout offers along with the goods. */
export const buyerCard = card(7, '畅玩会员', { week: '4.90', month: '12.90', quarter: '32.90', year: '98.00' }, {
  remark: '会员商品 95 折', consume_discount: 95, point_feedback: 2, bg_color: '#7a3f1d', level_text_color: '#ffe3c2',
})

const collectorCard = card(8, '尊享会员', { month: '38.00', quarter: '98.00', year: '328.00' }, {
  remark: '会员商品 9 折，开卡即送积分和红包', consume_discount: 90, point_feedback: 3, bg_color: '#1f3b4d', level_text_color: '#d9efff',
  send_point: 300, send_balance: 5, send_coupon: '1',
})

/** The cards that a member can buy. Escorts need theirs to take orders. */
export const cardsFor = (isEscort: boolean) => isEscort ? [escortCard, collectorCard] : [buyerCard, collectorCard]

/** How long a card lasts, in days, by its period. */
export const cardDays: Record<string, number> = { week: 7, month: 30, quarter: 90, year: 365 }

/** The member fields that tell a level; `expiry` is 0 for one that stays. */
export const withLevel = (level: MemberLevel, expiry: number) => ({
  member_level: level.level_id,
  member_level_name: level.level_name,
  member_level_type: level.charge_rule ? 1 : 0,
  level_expire_time: expiry,
  member_level_info: level,
}) satisfies Partial<Member>
