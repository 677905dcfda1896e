/** The steps that a member can take with an order, one at a time. */
import { hideLoading, showLoading, showModal } from '@/shell/screen/overlays'
import { usePage } from '@/shell/page'
import { orderStatus, type OrderAction, type OrderRow } from '@/types/order'
import { redirectTo } from '../page/navigation'
import type { PaymentPopup } from '../payment/paymentPopup'
import { ask, tellWhy } from '../ask'
import { showToast } from '../toast'
import { useBusy } from '../useBusy'
import { toCents } from '../values/cents'
import { hasBecome } from './hasBecome'
import { useOutcome } from './outcome'

type Receipt = '/api/order/takedelivery' | '/api/order/membervirtualtakedelivery'

const agreed = async (content: string) => (await showModal({ title: '提示', content })).confirm

/** `changed` loads anew what the page shows. */
export function useOrderActions(changed: () => void, choosePaymentPopup: PaymentPopup) {
  const page = usePage()
  const outcomeOf = useOutcome({ indicated: true })
  const { once } = useBusy()

  async function orderPay({ order_id, adjust_money, pay_money }: OrderRow): Promise<void> {
    if (toCents(adjust_money) && !await agreed(`商家已将支付金额调整为${pay_money}元，是否继续支付？`)) return
    showLoading({ mask: true })
    const reply = await ask('/api/order/pay', { order_ids: order_id }).finally(hideLoading)
    if (!reply.data) tellWhy(reply)
    else if (page.shown) await choosePaymentPopup.value?.getPayInfo(reply.data)
    // The shop mostly refuses an order that can't be paid any more, so the page loads it anew.
    if (reply.outcome === 'refused') changed()
  }

  async function orderClose({ order_id }: OrderRow): Promise<void> {
    if (!await agreed('您确定要关闭该订单吗？')) return
    const { done, message } = await outcomeOf(
      ask('/api/order/close', { order_id }, 'quiet'), hasBecome(order_id, orderStatus.closed))
    if (!done) showToast({ title: done === undefined ? message : `关闭失败，${message}`, duration: 2000 })
    // An order that can't be closed has mostly been closed or paid elsewhere.
    changed()
  }

  async function receive({ order_id }: OrderRow, url: Receipt, question: string): Promise<void> {
    if (!await agreed(question)) return
    const { message } = await outcomeOf(
      ask(url, { order_id }, 'quiet'), hasBecome(order_id, orderStatus.completed))
    showToast({ title: message })
    changed()
  }

  const ways: Record<OrderAction, (order: OrderRow) => void | Promise<void>> = {
    orderPay,
    orderClose,
    memberTakeDelivery: order => receive(order, '/api/order/takedelivery', '您确定已经收到货物了吗？'),
    memberVirtualTakeDelivery: order => receive(order, '/api/order/membervirtualtakedelivery', '您确定要进行收货吗？'),
    trace: ({ order_id }) => redirectTo('/pages_tool/order/logistics', { order_id }),
    memberOrderEvaluation: ({ order_id }) => redirectTo('/pages_tool/order/evaluate', { order_id }),
    memberBatchRefund: ({ order_id }) => redirectTo('/pages_tool/order/refund_type_select', { order_id }),
  }

  /** A step that this client doesn't know does nothing. */
  return (action: OrderAction, order: OrderRow) => once(async () => ways[action]?.(order))
}
