import { refundStatus, type OrderGoods, type RefundRecord, type RefundStatus, type RefundStep, type RefundType } from '@/types/order'
import { moneyText } from '../../desk/money'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { ownOf, type Account } from '../member/members'
import { allOrders, orderNumber } from '../order/book'
import { rowOf } from '../order/buyerRecord'
import { piecesOf } from '../order/record'
import { site } from '../site/site'
import { allLines, applyFor, boundTo, callOff, mustBeRefundable, sendBack, worthOf, type Returned } from './refunds'

const linesOf = (member: Account) => allLines(ownOf(member, allOrders()))

const lineWith = (member: Account, id: number) => linesOf(member).find(line => line.id === id) ?? refuse('该商品不存在')
const linesWith = (member: Account, ids: string) => [...new Set(ids.split(',').filter(Boolean))].map(id => lineWith(member, Number(id)))

const reasons = {
  goods: ['不想要了', '买错了 / 重复购买', '商品与描述不符', '商品破损或少件', '其他原因'],
  company: ['不想要了', '时间有变，改天再约', '陪玩师没有按时上线', '服务与描述不符', '其他原因'],
}

const shown = ({ order, id }: Returned): OrderGoods => rowOf(order).order_goods.find(({ order_goods_id }) => order_goods_id === id)!

/** The refunds that a line allows: only goods that were sent or fetched can also be sent back. */
const typesFor = ({ order }: Returned): RefundType[] => {
  const wasFetched = order.verified !== undefined && order.purchase?.delivery.name === 'store'
  return order.parcels || wasFetched ? [1, 2] : [1]
}

/**
 * These lines, with all that can only be refunded together with them.
 * The buyer has to name them all, unless the shop has refused them before.
 */
function allBoundTo(lines: Returned[]): Returned[] {
  const all = [...new Map(lines.flatMap(boundTo).map(returned => [returned.id, returned])).values()]
  if (all.length > lines.length && all.some(({ line }) => line.refund?.status !== refundStatus.refused)) refuse('礼品卡兑换的商品需要一起退，请选择全部商品')
  return all
}

function offer(asked: Returned[]) {
  if (!asked.length) refuse('请选择要退款的商品')
  const lines = allBoundTo(asked)
  const worth = lines.map(worthOf)
  const sumOf = (part: 'cents' | 'points') => worth.reduce((sum, each) => sum + each[part], 0)
  return { refund_money: moneyText(sumOf('cents')), use_point: sumOf('points'), refund_reason_type: reasons[lines[0]!.order.companion ? 'company' : 'goods'] }
}

shop.forMember('/api/orderrefund/refundData', (form, member) => {
  const line = lineWith(member, form.number('order_goods_id'))
  return { ...offer([line]), refund_type: typesFor(line), order_goods_info: shown(line) }
})

shop.forMember('/api/orderrefund/refundDataBatch', (form, member) => {
  const lines = linesWith(member, form.text('order_goods_ids'))
  return { ...offer(lines), order_goods_info: lines.map(shown) }
})

shop.forMember('/api/orderrefund/refund', (form, member) => {
  const lines = allBoundTo(linesWith(member, form.text('order_goods_ids')))
  const type = form.number('refund_type') === 2 ? 2 : 1
  if (!lines.length || !form.text('refund_reason')) refuse('请选择退款原因')
  if (!lines.every(line => typesFor(line).includes(type))) refuse('该商品尚未发货，无需退货')
  lines.forEach(mustBeRefundable)
  for (const line of lines) applyFor(line, type, form.text('refund_reason'))
})

shop.forMember('/api/orderrefund/cancel', (form, member) => callOff(lineWith(member, form.number('order_goods_id'))))

shop.forMember('/api/orderrefund/delivery', (form, member) => {
  const [name, number, remark] = [form.text('refund_delivery_name'), form.text('refund_delivery_no'), form.text('refund_delivery_remark')]
  if (!name || !number) refuse('请填写物流信息')
  sendBack(lineWith(member, form.number('order_goods_id')), [name, number, remark].filter(Boolean).join(' '))
})

const steps: Partial<Record<RefundStatus, RefundStep[]>> = {
  [refundStatus.asked]: [{ event: 'orderRefundCancel', title: '撤销申请' }],
  [refundStatus.toSendBack]: [{ event: 'orderRefundCancel', title: '撤销申请' }, { event: 'orderRefundDelivery', title: '填写物流' }],
  [refundStatus.refused]: [{ event: 'orderRefundAsk', title: '重新申请' }],
}

function refundOf(returned: Returned) {
  const { refund_status, refund_status_name, sku_image, sku_name } = shown(returned)
  const { cents, points } = returned.line.refund!
  return {
    order_goods_id: returned.id, sku_image, sku_name, refund_status, refund_status_name, refund_action: steps[refund_status] ?? [],
    refund_apply_money: moneyText(cents), refund_real_money: moneyText(refund_status === refundStatus.done ? cents : 0), shop_active_refund_money: '0.00', use_point: points,
  }
}

const isAsked = ({ line }: Returned) => line.refund !== undefined && line.refund.status !== refundStatus.none

const lastStep = ({ line }: Returned) => line.refund!.log.at(-1)!.time

shop.forMember('/api/orderrefund/lists', (form, member) => {
  const asked = linesOf(member).filter(isAsked).sort((one, other) => lastStep(other) - lastStep(one))
  return pageOf(asked.map(returned => {
    const { order, line } = returned
    const num = piecesOf(order, line)
    return { ...refundOf(returned), order_no: orderNumber(order), price: moneyText(Math.round(line.price * line.num / num)), num }
  }), form)
})

shop.forMember('/api/orderrefund/detail', (form, member): RefundRecord => {
  const returned = lineWith(member, form.number('order_goods_id'))
  const { order, line: { refund } } = returned
  if (!refund) return refuse('该商品没有退款记录')
  return {
    ...refundOf(returned), order_id: order.order_id, goods_id: shown(returned).goods_id, refund_type: refund.type, refund_reason: refund.reason, refund_remark: '',
    refund_money_type_name: '退回余额', shop_refund_remark: refund.remark, refund_no: refund.refund_no, refund_time: refund.done,
    shop_active_refund: 0, shop_active_refund_no: '', shop_active_refund_money_type_name: '', shop_active_refund_remark: '',
    shop_contacts: '售后组', shop_mobile: site.site_tel, shop_address: '浙江省杭州市西湖区文三路 90 号 B1 层退货处',
    refund_log_list: refund.log.map(({ by, time, action, desc }) => ({ action_way: by === 'buyer' ? 1 : 2, action_time: time, action, desc })),
  }
})
