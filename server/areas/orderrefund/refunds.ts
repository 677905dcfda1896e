/** Refunds of lines: the worth of each line, and the steps of an application. */
import { orderStatus, refundStatus, type RefundStatus, type RefundType } from '@/types/order'
import { newId, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { sharesOf } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { changeAccount } from '../memberaccount/ledger'
import { reduceReward } from '../memberconsume/rewards'
import { allOrders, lineId } from '../order/book'
import { isRefundable } from '../order/buyerRecord'
import { tellOfRefund } from '../order/notices'
import { promotionOf } from '../order/promotions'
import { refundsUnderWay, type Order, type OrderLine, type Refund } from '../order/record'
import { billOf, closeRefunded } from '../order/steps'

/**
 * The line must be the very object held in order.lines. paidFor and worthOf find its place by
 * identity, so a copy would have no share.
 */
export interface Returned {
  order: Order
  line: OrderLine
  id: number
}

export const allLines = (orders: readonly Order[]): Returned[] =>
  orders.flatMap(order => order.lines.map((line, place) => ({ order, line, id: lineId(order, place) })))

/** The lines that can only be refunded together with this one. Each step of a refund is done for all of them. */
export const boundTo = (returned: Returned): Returned[] => promotionOf(returned.order)?.isWhole ? allLines([returned.order]) : [returned]

/** Splits a whole over the lines by what was due for each. If service cards have paid for everything, it goes by the usual prices. */
function shares({ lines }: Order, whole: number): number[] {
  // What is due is the usual price less what a service card covers. For lines of 3000 and 2 × 1000
  // cents, the first fully covered by a card, due is [0, 2000], and the second line gets the
  // whole. If all are 0, there is nothing to split by, so worth steps in.
  const [worth, due] = [lines.map(({ price, num }) => price * num), lines.map(({ price, num, card }) => price * num - (card?.cents ?? 0))]
  return sharesOf(whole, due.some(Boolean) ? due : worth)
}

/** The cents that were paid for a line itself, without delivery. */
export function paidFor({ order, line }: Pick<Returned, 'order' | 'line'>): number {
  // Delivery and member_card belong to no single line, so both come off before the split. Without
  // a purchase they count as 0.
  const { delivery = 0, member_card = 0 } = order.purchase?.money ?? {}
  return shares(order, Math.max(0, order.pay_money - delivery - member_card))[order.lines.indexOf(line)]!
}

/**
 * Works out what a refund gives back as the order stands now. With pay_money 11000, delivery 1000
 * and no member_card, the lines share 11000 cents while the order's status is paid, and 10000 in
 * any other status.
 */
export function worthOf({ order, line }: Returned): { cents: number, points: number } {
  const { purchase, pay_money, order_status } = order
  // The delivery fee is refunded, too, unless the goods have been sent.
  const used = order_status === orderStatus.paid ? 0 : (purchase?.money.delivery ?? 0)
  const place = order.lines.indexOf(line)
  return {
    cents: shares(order, Math.max(0, pay_money - used - (purchase?.money.member_card ?? 0)))[place]!,
    points: shares(order, purchase?.points ?? 0)[place]!,
  }
}

const note = (refund: Refund, by: 'buyer' | 'shop', action: string, desc = '') => void refund.log.push({ by, time: now(), action, desc })

/**
 * An earlier refund blocks a line only while it is under way or once it is done. Otherwise the
 * member can apply again, and applyFor carries the log over.
 */
export function mustBeRefundable({ order, line: { refund } }: Returned) {
  if (!isRefundable(order)) refuse('该订单不支持退款')
  if (refund && refundsUnderWay.includes(refund.status)) refuse('该商品正在退款中')
  if (refund?.status === refundStatus.done) refuse('该商品已退款')
}

/**
 * Fixes cents and points at once. payBack later pays these figures, even if the order's status has
 * changed in between. Only the given line is covered, whereas callOff and sendBack go through
 * boundTo themselves.
 */
export function applyFor(returned: Returned, type: RefundType, reason: string) {
  const { order, line } = returned
  const refund: Refund = {
    status: refundStatus.asked, refund_no: `TK${newId()}`, type, reason, ...worthOf(returned), remark: '', done: 0, log: line.refund?.log ?? [],
  }
  line.refund = refund
  note(refund, 'buyer', type === 1 ? '申请退款' : '申请退货退款', reason)
  tellOfRefund(order, '买家申请退款', `申请退款，原因：${reason}，等待平台处理`, order.member_id)
}

export function callOff(returned: Returned) {
  for (const { order, line: { refund } } of boundTo(returned)) {
    if (!refund || !refundsUnderWay.includes(refund.status)) return refuse('该申请已处理，不能撤销')
    refund.status = refundStatus.none
    note(refund, 'buyer', '撤销申请')
    tellOfRefund(order, '买家撤销退款', '已撤销退款申请，订单继续有效', order.member_id)
  }
}

export function sendBack(returned: Returned, parcel: string) {
  for (const { line: { refund } } of boundTo(returned)) {
    if (refund?.status !== refundStatus.toSendBack) return refuse('现在不需要寄回商品')
    refund.status = refundStatus.sentBack
    note(refund, 'buyer', '已寄回商品', parcel)
  }
}

/** Pays the money back, once. With the last line the order closes. */
function payBack({ order, line: { refund, goods_name } }: Returned) {
  // The status has to be set first, because the sum and the check for the last line below count
  // this line only if it is done.
  refund!.status = refundStatus.done
  refund!.done = now()
  const entry = { member_id: order.member_id, from_type: 'refund', remark: goods_name, type_tag: order.order_id } as const
  changeAccount({ ...entry, account_type: 'balance', account_data: refund!.cents })
  // The promotion's pointsBack may replace fields of the entry, but the account and the amount
  // come after it and so can't be overridden.
  changeAccount({ ...entry, ...promotionOf(order)?.pointsBack?.(order), account_type: 'point', account_data: refund!.points })
  // Adds up every line refunded so far, since reduceReward gets the amount that is left: of 10000
  // cents paid, 2000 refunded earlier and 3000 now leave 5000.
  const refunded = order.lines.reduce((sum, { refund }) => sum + (refund?.status === refundStatus.done ? refund.cents : 0), 0)
  reduceReward(billOf(order), order.pay_money - refunded)
  note(refund!, 'shop', '退款成功')
  if (order.lines.every(({ refund }) => refund?.status === refundStatus.done)) closeRefunded(order)
}

/** Refunds a whole order, because the shop itself calls it off. */
export function refundWhole(order: Order, reason: string) {
  for (const returned of allLines([order])) {
    if (returned.line.refund?.status === refundStatus.done) continue
    // An application that is still open gives way to a new one with a new number and worth, but
    // its log goes on.
    returned.line.refund = {
      status: refundStatus.asked, refund_no: `TK${newId()}`, type: 1, reason, ...worthOf(returned), remark: reason, done: 0, log: returned.line.refund?.log ?? [],
    }
    payBack(returned)
  }
}

control('refund/decide', 'Agrees to an application, refuses it, or confirms that the returned goods have arrived.', {
  order_goods_id: 0, decision: ['agree', 'refuse', 'received'], remark: '',
}, ({ order_goods_id, decision, remark }) => {
  const returned = allLines(allOrders()).find(({ id }) => id === order_goods_id) ?? refuse('There is no such line.')
  const { asked, sentBack } = refundStatus
  // Returned goods can still be refused after they were sent back. While the shop waits for the
  // parcel (toSendBack), no decision is possible.
  const due: RefundStatus[] = { agree: [asked], refuse: [asked, sentBack], received: [sentBack] }[decision]
  if (!returned.line.refund || !due.includes(returned.line.refund.status)) refuse('There is nothing to decide.')
  for (const bound of boundTo(returned)) decide(bound, decision, remark)
})

/**
 * Agreeing to type 2 pays nothing yet: the money waits for 'received'. That decision, and agreeing
 * to any other type, ends in payBack.
 */
function decide(returned: Returned, decision: 'agree' | 'refuse' | 'received', remark: string) {
  const refund = returned.line.refund!
  refund.remark = remark
  if (decision === 'refuse') {
    refund.status = refundStatus.refused
    note(refund, 'shop', '拒绝退款', remark)
    tellOfRefund(returned.order, '退款申请未通过', '退款申请未通过，订单继续有效')
  } else if (decision === 'agree' && refund.type === 2) {
    refund.status = refundStatus.toSendBack
    note(refund, 'shop', '同意退货', remark)
  } else payBack(returned)
}
