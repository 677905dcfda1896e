/** Festivals. While one lasts, each member can get its gift once. */
import { couponType } from '../coupon/couponTypes'
import { award } from '../memberaccount/award'
import { newId } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'

interface Festival {
  festival_id: number
  activity_name: string
  remark: string
  received: Set<number>
}

const calendar = remember((): { festival?: Festival } => ({}))
const gift = { point: 66, balance: 8_80, coupon: 3 }

shop.forMember('/scenefestival/api/config/config', (_, member) => {
  const { festival } = calendar
  if (!festival) return []
  const { received, ...known } = festival
  const { type, off } = couponType(gift.coupon)!
  return [{
    ...known, flag: received.has(member.member_id) ? 0 : 1,
    award_list: {
      award_type: ['point', 'balance', 'coupon'], point: gift.point, balance_type: 0, balance: moneyText(gift.balance), balance_money: '0.00',
      coupon_list: [{ type, discount: off.toFixed(2) }],
    },
  }]
})

shop.forMember('/scenefestival/api/config/receive', (form, member) => {
  const { festival } = calendar
  if (!festival || festival.festival_id !== form.number('festival_id')) return refuse('活动已结束')
  if (festival.received.has(member.member_id)) refuse('您已领取过该礼物')
  festival.received.add(member.member_id)
  award(member, gift, { from_type: 'scenefestival', remark: festival.activity_name, type_tag: festival.festival_id })
})

control('gift/festival', 'Begins a festival, whose gift each member can claim once.', { name: '元宵', remark: '' }, ({ name, remark }) => {
  calendar.festival = { festival_id: newId(), activity_name: name, remark, received: new Set() }
})
