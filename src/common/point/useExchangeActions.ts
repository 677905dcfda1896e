/** What a member does with an exchange that waits for its money. */
import { computed, reactive, shallowRef, useTemplateRef } from 'vue'
import { showModal } from '@/shell/screen/overlays'
import type { ExchangeOrderRecord } from '@/types/pointExchange'
import { useOutcome } from '../order/outcome'
import { ask } from '../ask'
import { showToast } from '../toast'
import { useBusy } from '../useBusy'

/** The page holds a `QxPayment` as `choosePaymentPopup`; `changed` hears which one was closed, or that its state is in doubt. */
export function useExchangeActions(changed: (closed?: ExchangeOrderRecord) => void) {
  const choosePaymentPopup = useTemplateRef<{ open(): Promise<unknown> }>('choosePaymentPopup')
  const outcomeOf = useOutcome({ indicated: true })
  const { once } = useBusy()
  /** The exchange that is being paid for. */
  const paid = shallowRef<ExchangeOrderRecord>()

  return reactive({
    close: (order: ExchangeOrderRecord) => once(async () => {
      if (!(await showModal({ title: '提示', content: '确定关闭此次兑换？' })).confirm) return
      const { order_id } = order
      const { done, message } = await outcomeOf(ask('/pointexchange/api/order/close', { order_id }, 'quiet'), async () => {
        const { data: present } = await ask('/pointexchange/api/order/info', { order_id }, 'twice')
        return present && Number(present.order_status) === -1
      })
      showToast({ title: done ? '关闭成功' : message })
      changed(done ? order : undefined)
    }),
    pay: (order: ExchangeOrderRecord) => once(async () => {
      paid.value = order
      await choosePaymentPopup.value?.open()
    }),
    /** The props of the page's `QxPayment`. */
    payment: computed(() => ({
      payMoney: paid.value?.order_money, paySource: 'pointexchange' as const,
      onConfirm: async () => paid.value?.out_trade_no, onPayFail: () => changed(),
    })),
  })
}
