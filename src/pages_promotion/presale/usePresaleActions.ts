/** The steps that a member can take with a presale order, one at a time: pay, close, delete, or ask for the deposit back. */
import { computed, reactive, ref, shallowRef, type Ref } from 'vue'
import { useOutcome } from '@/common/order/outcome'
import { forgetSubject } from '@/common/payment/attempts'
import { isStillSo, spend, type Consent } from '@/common/payment/consent'
import { ask, endedLogin, tellWhy } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { fromCents, toCents } from '@/common/values/cents'
import { hideLoading, showLoading, showModal } from '@/shell/screen/overlays'
import { usePage } from '@/shell/page'
import type { Flag } from '@/types/member'
import { refundStatus } from '@/types/order'
import type { PresaleAction, PresaleOrderRecord } from '@/types/presale'

interface Step {
  url: '/presale/api/order/close' | '/presale/api/order/delete' | '/presale/api/order/refundDeposit'
  question: string
  /** Reads from the order whether the step was taken. Null stands for an order that has gone. */
  isDone: (order: PresaleOrderRecord | null) => boolean
}
const steps: Partial<Record<PresaleAction, Step>> = {
  orderClose: { url: '/presale/api/order/close', question: '您确定要关闭该订单吗？', isDone: order => order?.order_status === -1 },
  deleteOrder: { url: '/presale/api/order/delete', question: '您确定要删除该订单吗？', isDone: order => !order },
  refundDeposit: {
    url: '/presale/api/order/refundDeposit', question: '您确定要申请退还定金吗？',
    isDone: order => order?.refund_status === refundStatus.asked || order?.order_status === -1,
  },
}

/** Names a bill of the order among the member's payments. */
const subjectOf = (order_id: number, bill: 'deposit' | 'rest') => `presale ${order_id} ${bill}`
/** Names a deposit that is paid at the checkout, where the order is only made. */
export const newDeposit = (presale_id: number | undefined) => `presale goods ${presale_id}`

/** `changed` is called after each attempt, with the action if it succeeded. `choosePaymentPopup` is the page's `QxPayment`. */
export function usePresaleActions(
  changed: (action?: PresaleAction) => void, choosePaymentPopup: Readonly<Ref<{ open(): Promise<unknown> } | null | undefined>>,
) {
  const page = usePage()
  const outcomeOf = useOutcome({ indicated: true })
  const { once } = useBusy()

  async function take(action: PresaleAction, { url, question, isDone }: Step, { id: order_id, presale_id }: PresaleOrderRecord): Promise<void> {
    if (!(await showModal({ title: '提示', content: question })).confirm) return
    const { done, message } = await outcomeOf(ask(url, { order_id }, 'quiet'), async () => {
      const reply = await ask('/presale/api/order/detail', { order_id }, 'quiet')
      return reply.outcome === 'lost' || endedLogin(reply) ? undefined : isDone(reply.data ?? null)
    })
    if (!done) showToast({ title: message })
    else if (action === 'refundDeposit') [subjectOf(order_id, 'deposit'), newDeposit(presale_id)].forEach(forgetSubject)
    changed(done ? action : undefined)
  }

  /** The order that the member is paying. */
  const order = shallowRef<PresaleOrderRecord>()
  /** The member's balance, in cents. */
  const balance = ref(0)
  const isBalance = ref<Flag>(0)
  const isFinal = computed(() => order.value?.order_status === 1)
  const due = computed(() => toCents(isFinal.value ? order.value!.final_money : order.value?.pay_deposit_money))
  const balanceDeduct = computed(() => isFinal.value ? Math.min(balance.value, due.value) : 0)

  async function renewBalance(): Promise<void> {
    showLoading({ mask: true })
    const reply = await ask('/api/memberaccount/info', { account_type: 'balance,balance_money' }, 'twice')
    hideLoading()
    if (reply.data) balance.value = toCents(reply.data.balance) + toCents(reply.data.balance_money)
    else tellWhy(reply)
  }

  async function openPaymentPopup(chosen: PresaleOrderRecord): Promise<void> {
    order.value = chosen
    isBalance.value = 0
    if (isFinal.value) await renewBalance()
    if (page.shown) await choosePaymentPopup.value?.open()
  }

  /** Makes the bill that the member has confirmed, and returns its serial. */
  async function pay(consent: Consent): Promise<string | undefined> {
    const { id: order_id, order_status } = order.value!
    const renewed = await isStillSo(consent, async () => {
      const reply = await ask('/presale/api/order/detail', { order_id }, 'quiet')
      // If the order's state has changed, the old record stays, and the shop itself tells why it can't be paid.
      if (reply.data?.order_status === order_status) order.value = reply.data
      return reply
    }, '金额')
    if (!renewed) return
    const reply = await (isFinal.value
      ? spend(consent, '/presale/api/order/payFinal', { order_id, is_balance: isBalance.value })
      : spend(consent, '/presale/api/order/payDeposit', { order_id }))
    if (reply.data) return reply.data
    tellWhy(reply)
  }

  return reactive({
    /** A step that this client doesn't know does nothing. */
    operation: (action: PresaleAction, chosen: PresaleOrderRecord) => once(async () => {
      const step = steps[action]
      if (step) await take(action, step, chosen)
      else if (action === 'orderPayDeposit' || action === 'orderPayFinal') await openPaymentPopup(chosen)
    }),
    /** The props of the payment dialog. */
    payment: computed(() => ({
      payMoney: fromCents(due.value - (isBalance.value ? balanceDeduct.value : 0)),
      balanceDeduct: fromCents(balanceDeduct.value),
      isBalance: isBalance.value,
      subject: order.value && subjectOf(order.value.id, isFinal.value ? 'rest' : 'deposit'),
      terms: () => due.value,
      paySource: 'presale' as const, onConfirm: pay, onUseBalance: () => void (isBalance.value = isBalance.value ? 0 : 1), onPayFail: () => changed(),
    })),
  })
}
