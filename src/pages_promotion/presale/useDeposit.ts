/** The checkout of a deposit: what it is worth, and what the buyer agrees to. */
import { computed, reactive, ref } from 'vue'
import type { CheckoutKind, Terms } from '@/common/checkout/checkoutKind'
import { costsOf, endpoint, plain, termsOf } from '@/common/checkout/endpoint'
import { useCommonPayment } from '@/common/checkout/useCommonPayment'
import { buyTypes } from '@/common/goods/buyTypes'
import { showToast } from '@/common/toast'
import { fromCents, toCents } from '@/common/values/cents'
import type { PresaleCalculateData, PresalePaymentData } from '@/types/presale'

/** The shop may tell in the beginning alone what is bought. */
const kind: CheckoutKind = {
  api: {
    payment: endpoint('/presale/api/ordercreate/depositPayment', plain, terms => termsOf({ ...terms, modules: [], available_store_ids: '' })),
    calculate: endpoint('/presale/api/ordercreate/depositCalculate', (chosen, _: Terms) => plain(chosen), (costs, _, terms) =>
      costsOf({ is_virtual: terms.is_virtual, goods_list: terms.goods_list, ...costs })),
    create: endpoint('/presale/api/ordercreate/depositCreate', plain, serial => serial, 'twice'),
  },
  createDataKey: buyTypes.presale.checkout!.key,
  orders: '/pages_promotion/presale/order_list',
  paysFirst: true, byPhone: true, untimed: true,
}

/** `openPayment` shows what is to be paid; `openConsent` asks once more whether a deposit may be lost. */
export function useDeposit(openPayment: () => Promise<unknown>, openConsent: () => void) {
  const checkout = useCommonPayment(kind, openPayment)

  const terms = computed(() => checkout.paymentData as PresalePaymentData | undefined)
  const costs = computed(() => checkout.calculateData as PresaleCalculateData | undefined)

  const isKept = computed(() => terms.value?.promotion_presale_info.is_deposit_back === 1)
  const agreed = ref(true)

  /** What keeps a store's courier from bringing it; of no matter where somebody else does. */
  const courierFault = computed(() => {
    const { delivery_type, error, error_msg = '' } = terms.value?.delivery ?? {}
    return delivery_type === 'local' && checkout.delivery.delivery_type === 'local' && error ? { error_msg } : undefined
  })

  return reactive({
    checkout, terms, costs, isKept, agreed, courierFault,
    /** What the member is told of the first payment: nothing where it's for something that isn't delivered. */
    firstPayment: computed(() => {
      const { is_virtual, presale_info, presale_deposit_money } = terms.value ?? {}
      return is_virtual || !toCents(presale_info?.presale_deposit) ? undefined : presale_deposit_money
    }),
    /** Cents that the deposit is worth beyond itself. */
    bonus: computed(() => toCents(terms.value?.presale_money) - toCents(terms.value?.presale_deposit_money)),
    hindrance: computed(() => {
      if (!courierFault.value) return ''
      const missing = toCents(terms.value!.delivery.start_money) - toCents(terms.value!.presale_deposit_money)
      return missing > 0 ? `差${fromCents(missing)}起送` : '提交订单'
    }),
    /** For the payment's dialog. The balance bears no more than the deposit. */
    payment: computed(() => ({
      payMoney: costs.value?.pay_money,
      balanceDeduct: toCents(costs.value?.order_money) > 0
        ? fromCents(Math.min(toCents(terms.value!.member_account.balance_total), toCents(terms.value!.presale_deposit_money)))
        : '0',
      isBalance: checkout.orderCreateData.is_balance,
      paySource: 'presale' as const, onConfirm: checkout.confirm, onUseBalance: checkout.useBalance, onPayFail: checkout.payFail,
    })),
    submit() {
      if (!isKept.value) return void checkout.create()
      if (agreed.value) openConsent()
      else showToast({ title: '预售商品定金不支持退款，请确定同意定金不退款协议。' })
    },
  })
}
