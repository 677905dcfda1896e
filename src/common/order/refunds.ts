/** What pages of refunds share. */
import { showModal } from '@/shell/overlays'
import type { RefundStep } from '@/types/order'
import { redirectTo } from '../page/navigation'
import { ask, sendRequest } from '../request'
import { showToast } from '../toast'

/** The two ways to give something back. */
export const refundTypes = {
  1: { name: '退款无需退货', hint: '没收到货，或与卖家协商同意无需退货只退款' },
  2: { name: '退货退款', hint: '已收到货，需退还收到的货物' },
} as const

/** Whether a line's refund stands as it should: for when the shop's answer to a step was lost. */
export async function standsAt(order_goods_id: number, ...states: number[]): Promise<boolean> {
  const refund = await ask('/api/orderrefund/detail', { order_goods_id }, { quiet: true })
  return refund !== undefined && states.includes(refund.refund_status)
}

/** Withdraws an application. Promises whether that is done. */
export async function cancleRefund(order_goods_id: number): Promise<boolean> {
  if (!(await showModal({ title: '提示', content: '确定要撤销退款申请吗？' })).confirm) return false
  const reply = await sendRequest({ url: '/api/orderrefund/cancel', data: { order_goods_id }, async: false }).catch(() => undefined)
  const done = reply ? reply.code >= 0 : await standsAt(order_goods_id, 0)
  if (done) showToast({ title: '撤销成功' })
  else if (reply) showToast({ title: reply.message })
  return done
}

/** What the shop allows next. `cancelled` follows on a withdrawn application, `deliver` opens the form for a return parcel. */
export async function refundAction(event: RefundStep['event'], order_goods_id: number, ways: { cancelled: () => void, deliver: () => void }): Promise<void> {
  if (event === 'orderRefundCancel') {
    if (await cancleRefund(order_goods_id)) ways.cancelled()
  } else if (event === 'orderRefundDelivery') ways.deliver()
  else if (event === 'orderRefundAsk' || event === 'orderRefundApply') redirectTo('/pages_tool/order/refund', { order_goods_id })
}
