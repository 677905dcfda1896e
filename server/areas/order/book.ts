/** The order book: all orders of the shop, and how their status may change. */
import { orderStatus, type OrderStatus } from '@/types/order'
import { now, timeText } from '../../desk/clock'
import { glance } from '../../desk/controls'
import { demoGoodsOrders } from './demoGoodsOrders'
import { demoCompanionOrders } from './demoCompanionOrders'
import { remember } from '../../desk/memory'
import { changeAccount } from '../memberaccount/ledger'
import { promotionOf } from './promotions'
import type { Order } from './record'
import { refuse } from '../../desk/refusal'

const { unpaid, paid, sent, taken, completed, closed } = orderStatus

/** The statuses that may follow each status. A paid order closes when its money goes back. */
const ways: Record<'goods' | 'companion', Partial<Record<OrderStatus, OrderStatus[]>>> = {
  goods: { [unpaid]: [paid, closed], [paid]: [sent, completed, closed], [sent]: [completed, closed], [completed]: [closed] },
  companion: { [unpaid]: [paid, closed], [paid]: [taken, closed], [taken]: [completed, closed], [completed]: [closed] },
}

/** Seconds that an order waits for its payment. */
export const AUTO_CLOSE = 30 * 60

const book = remember(() => ({
  orders: [...demoCompanionOrders(), ...demoGoodsOrders()].sort((one, other) => one.times[unpaid]! - other.times[unpaid]!),
}))

export function enter<Placed extends Order>(order: Placed): Placed {
  book.orders.push(order)
  return order
}

/** All orders, the oldest first. The shop has no timers, so this also closes those that have waited too long for their payment. */
export function allOrders(): readonly Order[] {
  for (const order of book.orders) {
    const end = order.times[unpaid]! + AUTO_CLOSE
    if (order.order_status === unpaid && end <= now()) advance(order, closed, end)
  }
  return book.orders
}

const nameOf = (status: OrderStatus) => Object.entries(orderStatus).find(([, value]) => value === status)![0]

glance('order', 'All orders, the newest first. A refund goes by the number of its line.', () => allOrders().toReversed().map(order => ({
  order_id: order.order_id, member_id: order.member_id, status: nameOf(order.order_status),
  lines: order.lines.map(({ goods_name }, place) => `${lineId(order, place)} ${goods_name}`),
})))

export function advance(order: Order, status: OrderStatus, time = now()) {
  const next = ways[order.companion ? 'companion' : 'goods'][order.order_status]
  if (!next?.includes(status)) refuse('订单状态已变化，请刷新后再试')
  // Only unpaid orders give their points back here. Paid ones give them back with the refund of each line.
  const points = status === closed && order.order_status === unpaid ? order.purchase?.points : 0
  order.order_status = status
  order.times[status] = time
  if (points) {
    changeAccount({ member_id: order.member_id, account_type: 'point', account_data: points, from_type: 'order', remark: '订单关闭退回', type_tag: order.order_id })
  }
  if (status === closed) promotionOf(order)?.closed?.(order)
}

export const orderWith = (id: number) => allOrders().find(({ order_id }) => order_id === id) ?? refuse('订单不存在')

/** The id of an order's line. */
export const lineId = ({ order_id }: Order, place: number) => order_id * 100 + place + 1

/** The order number that people read. */
export const orderNumber = ({ order_id, times }: Pick<Order, 'order_id' | 'times'>) =>
  timeText(times[unpaid]!).replace(/\D/g, '') + String(order_id).slice(-6).padStart(6, '0')
