/** A whole checkout: its cycle, and what a member chooses and fills in on its screen. */
import { reactive, toRefs } from 'vue'
import type { PaymentData } from '@/types/checkout'
import { refuseField } from '../values/validate'
import { showToast } from '../toast'
import { firstMissing, submitChecks, type Invoice } from './checks'
import { useCheckoutCycle, type CheckoutKind } from './useCheckoutCycle'
import { useDelivery } from './useDelivery'
import { useOrderForms } from './useOrderForms'

export function useCommonPayment(kind: CheckoutKind, openPayment: (out_trade_no: string) => Promise<boolean | undefined>) {
  const cycle = useCheckoutCycle(kind, { forms: () => forms.filled(), loaded, verify, openPayment })
  const delivery = useDelivery(cycle)
  const forms = useOrderForms(cycle)
  const { orderCreateData } = cycle

  function loaded(data: PaymentData): PaymentData {
    if (Number(data.is_virtual)) orderCreateData.member_address ??= { mobile: data.member_account.mobile || '' }
    else delivery.choosePreferred(data)
    return forms.withEntries(data)
  }

  function verify(): boolean {
    delivery.dropPastTime()
    const missing = firstMissing({
      orderCreateData, paymentData: cycle.paymentData!, calculateData: cycle.calculateData!, deliveryTime: delivery.deliveryTime.value,
    }, submitChecks)
    if (missing?.name) refuseField(missing.message, missing.name)
    else if (missing) showToast({ title: missing.message })
    return !missing && forms.verify()
  }

  const change = (choice: Partial<typeof orderCreateData>) => {
    Object.assign(orderCreateData, choice)
    void cycle.calculate()
  }

  return reactive({
    ...toRefs(cycle), ...delivery, forms,
    useCoupon: (coupon_id: number) => change({ coupon: { coupon_id } }),
    usePoint: () => change({ is_point: orderCreateData.is_point ? 0 : 1 }),
    saveInvoice: (invoice: Invoice) => change(invoice),
    saveBuyerMessage: (buyer_message: string) => void (orderCreateData.buyer_message = buyer_message),
    selectMemberCardUnit: (member_card_unit: string) => change({ member_card_unit }),
    /** The offer also changes what the order can be paid with. */
    selectMemberCard() {
      orderCreateData.is_open_card = orderCreateData.is_open_card ? 0 : 1
      orderCreateData.member_card_unit ??= Object.keys(cycle.paymentData?.recommend_member_card?.charge_rule ?? {})[0]
      void cycle.payment()
    },
    saveMemberGoodsCard(sku_id: number, item_id: number) {
      orderCreateData.member_goods_card = { ...orderCreateData.member_goods_card, [sku_id]: item_id }
      void cycle.payment()
    },
  })
}

export type CommonPayment = ReturnType<typeof useCommonPayment>
