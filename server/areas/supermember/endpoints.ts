/** Levels that are bought for a time. */
import type { MemberCardLevel } from '@/types/member'
import { newId, now } from '../../desk/clock'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { buyerCard, cardDays, cardsFor } from '../member/levels'
import { accountWith, type Account } from '../member/members'
import { giveLevelGifts, holdCard } from '../memberlevel/gifts'
import { billKind, serialOf } from '../pay/bills'

shop.forAnyone('/supermember/api/membercard/firstcard', () => {
  const { level_id, level_name, charge_rule } = buyerCard
  return { level_id, level_name, charge_rule }
})

shop.forMember('/supermember/api/membercard/lists', (_, member) => cardsFor(member.member_type === 1))

shop.forAnyone('/supermember/api/membercard/agreement', () => ({
  title: '会员卡服务协议',
  content: [
    '<p>开通会员卡即表示您同意以下内容。</p>',
    '<h3>一、有效期</h3><p>会员卡自支付成功起生效；续费在原有效期上顺延，改开其他会员卡则原卡失效。</p>',
    '<h3>二、权益</h3><p>折扣与积分回馈以商品页面标注为准，开卡礼包仅在开通时发放一次。</p>',
    '<h3>三、退款</h3><p>会员卡为虚拟服务，开通后不支持退款。</p>',
  ].join(''),
}))

interface Order {
  id: number
  member_id: number
  card: MemberCardLevel
  days: number
}
const desk = remember(() => ({ orders: [] as Order[] }))

const billFor = billKind('membercard', {
  isOpen: id => desk.orders.some(order => order.id === id),
  settled({ subject }) {
    const order = desk.orders.find(({ id }) => id === subject)!
    const member = accountWith(order.member_id)
    if (!renews(member, order.card)) giveLevelGifts(member, order.card, order.id)
    holdCard(member, order.card, order.days)
  },
})

const renews = (member: Account, { level_id }: MemberCardLevel) => member.member_level === level_id && member.level_expire_time > now()

shop.forMember('/supermember/api/ordercreate/create', (form, member) => {
  const card = form.pick('level_id', cardsFor(member.member_type === 1))
  const unit = form.text('period_unit')
  const price = (JSON.parse(card.charge_rule) as Record<string, string>)[unit] ?? refuse('请选择会员卡时长')
  const order: Order = { id: newId(), member_id: member.member_id, card, days: cardDays[unit]! }
  desk.orders.push(order)
  const bill = billFor({ subject: order.id, member_id: member.member_id, cents: Math.round(Number(price) * 100), pay_body: `开通${card.level_name}` })
  return { out_trade_no: serialOf(bill) }
})
