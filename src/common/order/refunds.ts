/** The common part of the pages about refunds. */
import { showModal } from '@/shell/screen/overlays'
import { refundStatus, type RefundStatus, type RefundStep } from '@/types/order'
import { redirectTo } from '../page/navigation'
import { ask } from '../ask'
import { showToast } from '../toast'
import { useBusy } from '../useBusy'
import { useOutcome } from './outcome'

/** The two ways to give something back. */
export const refundTypes = {
  1: { name: '退款无需退货', hint: '没收到货，或与卖家协商同意无需退货只退款' },
  2: { name: '退货退款', hint: '已收到货，需退还收到的货物' },
} as const

/** Returns a function that asks the shop whether the refund of a line is in one of these states. */
export const refundIs = (order_goods_id: number, ...states: RefundStatus[]) => async () => {
  const { data: refund } = await ask('/api/orderrefund/detail', { order_goods_id }, 'twice')
  return refund && states.includes(refund.refund_status)
}

interface Ways {
  /** An application has been withdrawn. */
  cancelled: () => unknown
  /** The application couldn't be withdrawn, or it isn't known: the shop may have decided on it since the page was loaded. */
  renew: () => unknown
  /** Opens the form for a return parcel. */
  deliver: (order_goods_id: number) => void
}

export function useRefundActions(ways: Ways) {
  const outcomeOf = useOutcome({ indicated: true })
  const { once } = useBusy()

  async function cancleRefund(order_goods_id: number): Promise<void> {
    if (!(await showModal({ title: '提示', content: '确定要撤销退款申请吗？' })).confirm) return
    const { done, message } = await outcomeOf(
      ask('/api/orderrefund/cancel', { order_goods_id }, 'quiet'), refundIs(order_goods_id, refundStatus.none))
    showToast({ title: done ? '撤销成功' : message })
    await (done ? ways.cancelled() : ways.renew())
  }

  return (event: RefundStep['event'], order_goods_id: number) => once(async () => {
    if (event === 'orderRefundCancel') await cancleRefund(order_goods_id)
    else if (event === 'orderRefundDelivery') ways.deliver(order_goods_id)
    else if (event === 'orderRefundAsk' || event === 'orderRefundApply') redirectTo('/pages_tool/order/refund', { order_goods_id })
  })
}
