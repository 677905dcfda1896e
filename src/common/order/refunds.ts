/** What pages of refunds share. */
import { showModal } from '@/shell/overlays'
import type { ApiResponse } from '@/types/api'
import type { RefundStatus, RefundStep } from '@/types/order'
import { redirectTo } from '../page/navigation'
import { ask, sendRequest, UNREADABLE } from '../request'
import { NO_REASON, showToast } from '../toast'

/** The two ways to give something back. */
export const refundTypes = {
  1: { name: '退款无需退货', hint: '没收到货，或与卖家协商同意无需退货只退款' },
  2: { name: '退货退款', hint: '已收到货，需退还收到的货物' },
} as const

/**
 * What has come of a step with a refund, which is asked for quietly. When the shop's answer was lost, the line tells by
 * its state: `reached` are those that the step leads to.
 */
export async function outcomeOf(step: Promise<ApiResponse>, order_goods_id: number, ...reached: RefundStatus[]) {
  const reply = await step.catch(() => undefined)
  if (reply && reply.code !== UNREADABLE) return { done: reply.code >= 0, message: reply.message }
  const refund = await ask('/api/orderrefund/detail', { order_goods_id }, { quiet: true })
  const done = refund !== undefined && reached.includes(refund.refund_status)
  return { done, message: done ? '操作成功' : NO_REASON }
}

/** Withdraws an application. Promises whether that is done. */
export async function cancleRefund(order_goods_id: number): Promise<boolean> {
  if (!(await showModal({ title: '提示', content: '确定要撤销退款申请吗？' })).confirm) return false
  const { done, message } = await outcomeOf(
    sendRequest({ url: '/api/orderrefund/cancel', data: { order_goods_id }, async: false, quiet: true }), order_goods_id, 0)
  showToast({ title: done ? '撤销成功' : message })
  return done
}

/** What the shop allows next. `cancelled` follows on a withdrawn application, `deliver` opens the form for a return parcel. */
export async function refundAction(event: RefundStep['event'], order_goods_id: number, ways: { cancelled: () => unknown, deliver: () => void }) {
  if (event === 'orderRefundCancel') {
    if (await cancleRefund(order_goods_id)) await ways.cancelled()
  } else if (event === 'orderRefundDelivery') ways.deliver()
  else if (event === 'orderRefundAsk' || event === 'orderRefundApply') redirectTo('/pages_tool/order/refund', { order_goods_id })
}
