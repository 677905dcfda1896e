/** The steps that a member can take with an exchange that waits for its payment. */
import { reactive } from 'vue'
import { showModal } from '@/shell/screen/overlays'
import type { ExchangeOrderRecord } from '@/types/pointExchange'
import { useOutcome } from '../order/outcome'
import type { PaymentPopup } from '../payment/paymentPopup'
import { ask } from '../ask'
import { showToast } from '../toast'
import { useBusy } from '../useBusy'

/** `changed` gets the exchange that was closed, or nothing if its state is in doubt. */
export function useExchangeActions(changed: (closed?: ExchangeOrderRecord) => void, choosePaymentPopup: PaymentPopup) {
  const outcomeOf = useOutcome({ indicated: true })
  const { once } = useBusy()

  return reactive({
    close: (order: ExchangeOrderRecord) => once(async () => {
      if (!(await showModal({ title: '提示', content: '确定关闭此次兑换？' })).confirm) return
      const { order_id } = order
      const { done, message } = await outcomeOf(ask('/pointexchange/api/order/close', { order_id }, 'quiet'), async () => {
        const { data: present } = await ask('/pointexchange/api/order/info', { order_id }, 'twice')
        return present && present.order_status === -1
      })
      showToast({ title: done ? '关闭成功' : message })
      changed(done ? order : undefined)
    }),
    pay: ({ out_trade_no }: ExchangeOrderRecord) => once(async () => choosePaymentPopup.value?.getPayInfo(out_trade_no)),
    /** The props of the payment dialog. */
    payment: { balanceUsable: false, paySource: 'pointexchange' as const, onPayFail: () => changed() },
  })
}
