/** The steps of an order, from its payment on, and all that follows from each. */
import { orderStatus } from '@/types/order'
import { advance, enter, orderWith } from './book'
import { control } from '../../desk/controls'
import { sendMessage } from '../chat/messages'
import { skillOf } from '../goods/catalogue'
import { games } from '../goodscategory/games'
import { isCompanionOrder, isFor } from './hall'
import { mustPassGates } from '../member/escortGates'
import { buyerCard, cardDays } from '../member/levels'
import { accountNamed, accountWith, type Account } from '../member/members'
import { addCard } from '../memberlevel/gifts'
import { rewardPayment, tellRewardWith } from '../memberconsume/rewards'
import { handOver } from './deliver'
import { announce, tellOfRefund } from './notices'
import { changeAccount } from '../memberaccount/ledger'
import { billKind, changeBill, settle, settleWith, type Bill } from '../pay/bills'
import { moneyText } from '../../desk/money'
import { promotionOf } from './promotions'
import { isBeingRefunded, isPrize, newCompanionOrder, serviceOf, type CompanionOrder, type Order } from './record'
import { refuse } from '../../desk/refusal'

const billFor = billKind('order', {
  isOpen: order_id => orderWith(order_id).order_status === orderStatus.unpaid,
  settled(bill) {
    const order = orderWith(bill.subject)
    advance(order, orderStatus.paid)
    rewardPayment(bill)
    const card = order.purchase?.card_unit
    if (card) addCard(accountWith(order.member_id), buyerCard, cardDays[card] ?? 0)
    if (isCompanionOrder(order)) announce(order)
    else (promotionOf(order)?.paid ?? handOver)(order)
  },
  info({ subject }) {
    const { companion, purchase } = orderWith(subject)
    // After its payment an order by form leads to a page of its own.
    return { order_id: subject, ...companion && !purchase && { return_url: `/pages_tool/member/accompanyingOrderDetail?order_id=${subject}` } }
  },
})

export const billOf = ({ order_id, member_id, pay_money, lines, times }: Order) => billFor({
  subject: order_id, member_id, cents: pay_money, pay_body: lines.length > 1 ? `${lines[0]!.goods_name} 等 ${lines.length} 件` : lines[0]!.goods_name,
}, times[orderStatus.paid] !== undefined)

/** Settles an order without its buyer: as if the platform had taken the whole sum, or with other bills that are `paid` already. */
export function payOrder(order: Order, paid: Bill[] = []) {
  const bill = billOf(order)
  if (!order.pay_money) return
  if (!paid.length) return settle(bill, order.pay_money)
  settleWith(paid, bill)
  tellRewardWith(paid.at(-1)!, bill)
}

/**
 * Gives an order to an escort. An escort whose answer was lost sends the request again.
 * Here and below, a repeated request succeeds and changes nothing.
 */
export function takeOrder(order: CompanionOrder, escort: Account) {
  const { companion } = order
  if (order.order_status === orderStatus.closed) refuse('订单已关闭')
  if (companion.dailian_id === escort.member_id) return
  if (companion.dailian_id) refuse('订单已被抢')
  if (order.member_id === escort.member_id) refuse('不能接自己的订单')
  if (!isFor(order, escort)) refuse(companion.goods_dailian_id ? '该订单已指定其他陪玩师' : '该订单对陪玩师的性别有要求')
  mustNotBeRefunded(order, escort)
  mustPassGates(escort)
  advance(order, orderStatus.taken)
  companion.dailian_id = escort.member_id
  if (!isPrize(order)) companion.skill_id ||= skillOf(escort.member_id, companion.category_id)
  // This message begins their talk, and tells the buyer's open pages that an escort has come.
  const next = companion.game_sn ? '准备好了告诉我，我来加你～' : '把你的游戏名发给我，我来加你～'
  sendMessage(escort.member_id, order.member_id, `我已接单「${serviceOf(order)}」，${next}`)
}

/** Completes an order, for its escort or for the buyer who confirms it. The second of them changes nothing. */
export function completeOrder(order: Order, by: Account) {
  if (order.order_status === orderStatus.completed) return
  mustNotBeRefunded(order, by)
  advance(order, orderStatus.completed)
  payEscort(order)
  const { member_id, companion } = order
  const service = `「${serviceOf(order)}」`
  if (by.member_id === member_id) sendMessage(member_id, companion!.dailian_id, `${service}我已确认完成，辛苦啦～`)
  sendMessage(companion!.dailian_id, member_id, `${service}已完成，谢谢老板，下次再约～`)
}

function payEscort(order: Order, takenBack = false) {
  const { order_id, companion } = order
  const { fee, dailian_id: member_id } = companion!
  const entry = { member_id, account_type: 'balance_money', from_type: 'dailian', type_tag: order_id } as const
  const remark = `${serviceOf(order)}${takenBack ? ' 退款扣回' : ''}`
  changeAccount({ ...entry, account_data: takenBack ? -fee : fee, remark }, takenBack)
}

/** Closes an order that was wholly refunded. The escort's pay for it is taken back, even if it has been spent. */
export function closeRefunded(order: Order) {
  const isPaid = order.companion && order.order_status === orderStatus.completed
  if (isPaid) payEscort(order, true)
  advance(order, orderStatus.closed)
  tellOfRefund(order, '订单已退款', isPaid ? `已退款，报酬 ¥${moneyText(order.companion!.fee)} 已从可提现余额扣回` : '已退款，订单已关闭，无需再服务')
}

const mustNotBeRefunded = (order: Order, { member_id }: Account) =>
  isBeingRefunded(order) && refuse(`${member_id === order.member_id ? '您' : '买家'}正在申请退款，处理后才能继续`)

control('order/place', 'Orders a companion for a member: any escort, or the one whose account is given.', {
  from: 'user', escort: '', game: games.map(({ category_name }) => category_name), service: '排位上分', hours: 2, price: 45, remark: '会开麦就行',
  paid: ['yes', 'no'],
}, ({ from, escort, game, service, hours, price, remark, paid }) => {
  const { member_id, nickname } = accountNamed(from)
  const order = enter(newCompanionOrder({
    member_id, goods_dailian_id: escort ? accountNamed(escort).member_id : 0,
    category_id: games.find(({ category_name }) => category_name === game)!.category_id,
    service, hours, price: Math.round(price * 100), name: nickname, game_sn: 'DD-10086', game_region: '华东一区', buyer_message: remark,
  }))
  if (paid === 'yes') payOrder(order)
  return order
})

control('order/pay', 'Pays for an order that waits for its payment.', { order_id: 0 }, ({ order_id }) =>
  payOrder(orderWith(order_id)))

control('order/adjust', 'Changes the price of an unpaid order, in yuan.', { order_id: 0, pay_money: 9.9 }, ({ order_id, pay_money }) => {
  const order = orderWith(order_id)
  if (order.order_status !== orderStatus.unpaid) refuse('It has been paid for.')
  const cents = Math.round(pay_money * 100)
  order.adjusted = (order.adjusted ?? 0) + cents - order.pay_money
  order.pay_money = cents
  changeBill(billOf(order), cents)
})
