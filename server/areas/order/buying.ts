/** Requests of buyers about their orders. */
import { orderStatus, type OrderStatus, type Parcel } from '@/types/order'
import { now, timeText } from '../../desk/clock'
import type { Form } from '../../desk/form'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { ownOf, type Account } from '../member/members'
import { billWith, serialOf } from '../pay/bills'
import { advance, allOrders, AUTO_CLOSE, orderNumber } from './book'
import { isEvaluable, recordOf, rowOf } from './buyerRecord'
import { hasCode } from './deliver'
import { isBeingRefunded, type Order } from './record'
import { billOf, completeOrder } from './steps'

const { unpaid, paid, sent, taken, completed } = orderStatus

/**
 * The members' requests below look orders up in this list, so an order of somebody else is simply
 * not found.
 */
const ordersOf = (member: Account) => ownOf(member, allOrders())
const ownOrder = (form: Form<{ order_id: number }>, member: Account) => form.pick('order_id', ordersOf(member))

const isIn = ({ order_status }: Order, ...states: OrderStatus[]) => states.includes(order_status)
/** The orders that each tab of the order list shows. */
const tabs: Record<string, (order: Order) => boolean> = {
  waitpay: order => isIn(order, unpaid),
  // `hasCode` splits the paid orders between this tab and `wait_use`, so a paid order is in
  // exactly one of them. Companion orders have no code and therefore wait here until an escort
  // takes them.
  waitsend: order => isIn(order, paid) && !hasCode(order),
  // Companion orders that an escort has taken are listed together with goods on their way.
  waitconfirm: order => isIn(order, sent, taken),
  wait_use: order => isIn(order, paid) && hasCode(order),
}

/** The member's orders for a list, by tab and search text, the newest first. */
export function ordersAsked(form: Form<{ order_status: string, searchText: string }>, member: Account): Order[] {
  // A status without a tab, such as 'all', gives undefined here, and the filter below then lets
  // all orders through.
  const [text, tab] = [form.text('searchText'), tabs[form.text('order_status')]]
  // The filters make new arrays, so the sort, which works in place, doesn't reorder the member's
  // orders themselves. The text is looked for in the order number and the names of all lines; an
  // empty text matches everything.
  return ordersOf(member)
    .filter(order => !tab || tab(order))
    .filter(order => `${orderNumber(order)}${order.lines.map(({ sku_name, goods_name }) => sku_name + goods_name).join('')}`.includes(text))
    .sort((one, other) => other.times[unpaid]! - one.times[unpaid]!)
}

/** The order that a page asks for, by its number or by its payment serial. */
export function orderAsked(form: Form<{ order_id: number, merchant_trade_no?: string }>, member: Account): Order {
  const serial = form.text('merchant_trade_no')
  // The order number wins over the serial. With a number of 0 and no serial, `id` matches no order
  // and the request is refused.
  const id = form.number('order_id') || (serial && billWith(serial).subject)
  return ordersOf(member).find(({ order_id }) => order_id === id) ?? refuse('订单不存在')
}

shop.forMember('/api/order/lists', (form, member) => {
  const id = form.number('order_id')
  // Narrowed before paging, so that the pages are made from the matching orders alone. Without a
  // number, or with 0, nothing is left out.
  const found = ordersAsked(form, member).filter(order => !id || order.order_id === id)
  return { ...pageOf(found.map(order => rowOf(order)), form), auto_close: AUTO_CLOSE }
})

/** The states whose orders are counted for a member: those of the tabs, and two more. */
const waiting: typeof tabs = { ...tabs, refunding: isBeingRefunded, waitrate: order => isEvaluable(order) && !order.evaluations }

// Unknown names are skipped: 'waitpay,other' answers with `waitpay` alone. `hasOwn` also keeps out
// inherited names such as 'constructor'. An order can count twice, for example as paid and as
// being refunded.
shop.forMember('/api/order/num', (form, member) => Object.fromEntries(
  form.text('order_status').split(',').filter(state => Object.hasOwn(waiting, state))
    .map(state => [state, ordersOf(member).filter(waiting[state]!).length]),
))

shop.forMember('/api/order/detail', (form, member) => recordOf(orderAsked(form, member)))

shop.forMember('/api/order/pay', (form, member) => {
  const order = ordersOf(member).find(({ order_id }) => order_id === form.number('order_ids')) ?? refuse('订单不存在')
  // The page may be out of date, for example when the order was paid or closed meanwhile.
  if (order.order_status !== unpaid) refuse('订单状态已变化，请刷新后再试')
  return serialOf(billOf(order))
})

shop.forMember('/api/order/close', (form, member) => {
  const order = ownOrder(form, member)
  if (order.order_status !== unpaid) refuse('订单状态已变化，请刷新后再试')
  advance(order, orderStatus.closed)
})

shop.forMember('/api/order/takedelivery', (form, member) => {
  const order = ownOrder(form, member)
  // An order that is already completed is left as it is and the request succeeds, so a repeated
  // tap gives no error. `refuse` throws while the arguments are evaluated, before `advance` can
  // run.
  if (order.order_status !== completed) advance(order, order.order_status === sent ? completed : refuse('订单还没有发货'))
})

shop.forMember('/api/order/membervirtualtakedelivery', (form, member) => {
  const order = ownOrder(form, member)
  if (order.companion) completeOrder(order, member)
  else refuse('该订单无需确认')
})

/**
 * A trace shows the steps whose time has come: 5 hours after sending, those at 0 and 3 hours are
 * listed, those at 11 and 14 are not.
 */
const steps: [hoursLater: number, remark: string][] = [
  [0, '【杭州市】您的包裹已揽收'], [3, '【杭州转运中心】已发出，下一站 杭州西湖区'], [11, '【杭州市西湖区】快件已到达文三路网点'], [14, '【杭州市西湖区】快递员正在派送，请保持电话畅通'],
]

shop.forMember('/api/order/package', (form, member): Parcel[] => {
  const order = ownOrder(form, member)
  // `lines` holds positions in `order.lines`, not ids: [1] means the second line. `sent` is the
  // parcel's time here and hides the status of that name. An order without parcels gives an empty
  // list.
  return (order.parcels ?? []).map(({ lines, delivery_no, sent }, index) => ({
    package_name: `包裹${index + 1}`,
    goods_list: lines.map(place => order.lines[place]!).map(({ sku_id, sku_name, sku_image, num }) => ({ sku_id, sku_name, sku_image, num })),
    delivery_type: delivery_no ? 1 : 0, express_company_name: '塔汶速运', express_company_image: 'upload/brand/suyun.png', delivery_no,
    trace: {
      success: true, reason: '暂无物流信息，请稍后再来查看',
      list: steps.map(([later, remark]) => ({ remark, time: sent + later * 3600 })).filter(({ time }) => time <= now())
        .map(({ remark, time }) => ({ remark, datetime: timeText(time) })),
    },
  }))
})

// Needs no login, since it answers with no more than a page path. A bill's `subject` is an order
// number just when its kind is 'order', so other kinds are refused.
shop.forAnyone('/weapp/api/weapp/outTradeNoToOrderDetailPath', form => {
  const { kind, subject } = billWith(form.text('out_trade_no'))
  return kind === 'order' ? `pages_tool/order/detail?order_id=${subject}` : refuse('该支付单没有对应的订单')
})
