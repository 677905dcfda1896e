/** Closes or pays a purchase of gift cards that isn't paid yet. */
import { computed, nextTick, reactive, shallowRef } from 'vue'
import { useOutcome } from '@/common/order/outcome'
import type { PaymentPopup } from '@/common/payment/paymentPopup'
import { ask } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { showModal } from '@/shell/screen/overlays'
import { store } from '@/store/state'
import type { GiftcardOrder } from '@/types/giftcard'

/** `changed` is called when an order may have changed. */
export function usePurchaseActions(changed: () => void, choosePaymentPopup: PaymentPopup) {
  const outcomeOf = useOutcome({ indicated: true })
  const { once } = useBusy()
  /** The order that is being paid. */
  const orderToPay = shallowRef<GiftcardOrder>()

  return reactive({
    close: ({ order_id }: GiftcardOrder) => once(async () => {
      if (!(await showModal({ title: '提示', content: '您确定要关闭该订单吗？' })).confirm) return
      const { done, message } = await outcomeOf(ask('/giftcard/api/order/close', { order_id }, 'quiet'), async () => {
        const { data: present } = await ask('/giftcard/api/order/detail', { order_id }, 'twice')
        return present && present.order_status === 'close'
      })
      if (!done) showToast({ title: message })
      changed()
    }),
    pay: (order: GiftcardOrder) => once(async () => {
      if (!store.token) return showToast({ title: '您尚未登录，请先登录' })
      orderToPay.value = order
      await nextTick()
      await choosePaymentPopup.value?.getPayInfo(order.out_trade_no)
    }),
    /** The props of the payment dialog. Balance isn't bought with balance. */
    payment: computed(() => ({ balanceUsable: orderToPay.value?.card_right_type !== 'balance', paySource: 'giftcard' as const, onPayFail: changed })),
  })
}
