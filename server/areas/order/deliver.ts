/** The delivery of paid orders: codes are shown, parcels are sent, goods are fetched. */
import { orderStatus, refundStatus } from '@/types/order'
import { now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { digits } from '../../desk/digits'
import { refuse } from '../../desk/refusal'
import { issueCards } from '../cardservice/memberCards'
import { goodsById } from '../goods/catalogue'
import { advance, orderWith } from './book'
import { isHeld } from './promotions'
import { isBeingRefunded, type Order } from './record'

const classes = ({ lines }: Order) => lines.map(({ goods_id }) => goodsById(goods_id)?.goods_class ?? 1)

/** The `goods_class` of the ordered goods; an order of several classes counts as 1, things that are sent. */
export const classOf = (order: Order) => new Set(classes(order)).size === 1 ? classes(order)[0]! : 1

/** Tells whether the buyer shows a code, to fetch the goods from a store or to use a service. */
export const hasCode = (order: Order) => !order.companion && (order.purchase?.delivery.name === 'store' || [2, 4].includes(classOf(order)))

/** Hands over codes and cards. They need no parcel: buyers have them as soon as they have paid. */
export function handOver(order: Order) {
  const kind = classOf(order)
  if (kind === 3) order.soldCards = order.lines.flatMap(({ num }) => Array.from({ length: num }, () => ({ cardno: digits(12), password: digits(8) })))
  if (kind === 5) for (const { goods_id, num } of order.lines) issueCards(order, goodsById(goods_id)!, num)
  if (kind === 3 || kind === 5) advance(order, orderStatus.completed)
}

control('order/send', 'Sends an order, in one parcel or one for each of its lines.', { order_id: 0, parcels: ['one', 'several'] }, ({ order_id, parcels }) => {
  const order = orderWith(order_id)
  if (order.companion || hasCode(order)) refuse('There is nothing to send.')
  if (isHeld(order)) refuse('Its group isn\'t full yet.')
  if (isBeingRefunded(order)) refuse('Its buyer has asked for a refund, which must be decided first.')
  advance(order, orderStatus.sent)
  const places = [...order.lines.keys()].filter(place => order.lines[place]!.refund?.status !== refundStatus.done)
  const byCourier = order.purchase?.delivery.name === 'local'
  order.parcels = (parcels === 'one' ? [places] : places.map(place => [place]))
    .map(lines => ({ lines, delivery_no: byCourier ? '' : `TW${digits(12)}`, sent: now() }))
})

/** The code that the buyer shows; empty for an order without one, or while it can't be used. */
export const codeOf = (order: Order) =>
  hasCode(order) && order.times[orderStatus.paid] !== undefined && order.order_status !== orderStatus.closed && !isHeld(order)
    ? String(order.order_id).slice(-8).padStart(8, '7')
    : ''

/** Reads the order's code in a store, which completes the order. A code works once. */
export function writeOff(order: Order, verifier: string, member_id?: number) {
  if (!codeOf(order)) refuse('该订单没有可用的核销码')
  if (order.verified) refuse('该核销码已使用')
  if (isBeingRefunded(order)) refuse('买家正在申请退款，处理后才能核销')
  advance(order, orderStatus.completed)
  order.verified = { time: now(), verifier, member_id }
}

control('order/verify', 'Reads the code of an order that is fetched or used in a store.', { order_id: 0 }, ({ order_id }) =>
  writeOff(orderWith(order_id), '西湖店 前台'))
