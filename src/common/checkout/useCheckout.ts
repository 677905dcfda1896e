/** A whole checkout: its cycle, and what a member chooses and fills in on its screen. */
import { reactive, toRefs } from 'vue'
import { hideLoading, showLoading, showModal } from '@/shell/screen/overlays'
import { periodsOf } from '../account/levels'
import type { Refused } from '../ask'
import { recordOf } from '../values/json'
import { refuseField } from '../values/validate'
import { showToast } from '../toast'
import { firstMissing, phoneChecks, submitChecks, type Invoice } from './checks'
import type { CheckoutKind, Terms } from './checkoutKind'
import { useCheckoutCycle } from './useCheckoutCycle'
import { useDelivery } from './useDelivery'
import { useOrderForms } from './useOrderForms'

/** Error codes for an order that can't be delivered: there is no address, or it lies out of reach. */
const addressFaults = [10, 12]

export function useCheckout(kind: CheckoutKind, openPayment: (out_trade_no: string) => Promise<unknown>) {
  const cycle = useCheckoutCycle(kind, { entered, loaded, verify, openPayment, refused })
  const delivery = useDelivery(cycle, kind)
  const forms = useOrderForms(cycle)
  const { orderCreateData } = cycle

  function entered() {
    return { form_data: forms.filled(), deliveryTime: delivery.deliveryTime.value, address: delivery.address.value ?? undefined }
  }

  function loaded(data: Terms): Terms {
    if (data.needsNoBuyer) return data
    const { nickname, mobile } = data.member_account
    if (Number(data.is_virtual)) orderCreateData.member_address ??= { ...kind.byPhone && { name: nickname }, mobile: mobile || '' }
    else delivery.choosePreferred(data)
    return forms.withEntries(data)
  }

  function verify(): boolean {
    delivery.dropPastTime()
    const missing = cycle.paymentData!.needsNoBuyer
      ? undefined
      : firstMissing({
          orderCreateData, paymentData: cycle.paymentData!, calculateData: cycle.calculateData!, deliveryTime: delivery.deliveryTime.value,
        }, kind.checks ?? (kind.byPhone ? phoneChecks : submitChecks))
    if (missing?.name) refuseField(missing.message, missing.name)
    else if (missing) showToast({ title: missing.message })
    return !missing && forms.verify()
  }

  async function refused({ message: content, detail }: Refused): Promise<void> {
    const isAddressFault = addressFaults.includes(Number(recordOf<{ error_code: number }>(detail).error_code))
    if (!kind.orders || cycle.paymentData?.needsNoBuyer || !isAddressFault) showToast({ title: content })
    else if ((await showModal({ title: '订单未创建', content, confirmText: '去设置' })).confirm) delivery.selectAddress()
  }

  /** The payment dialog shows one amount, so the page is blocked until the new one is there. */
  async function useBalance(): Promise<void> {
    const { is_balance } = orderCreateData
    orderCreateData.is_balance = is_balance ? 0 : 1
    showLoading({ mask: true })
    await cycle.calculate().finally(hideLoading)
    if (cycle.failed) orderCreateData.is_balance = is_balance
  }

  const change = (choice: Partial<typeof orderCreateData>) => {
    Object.assign(orderCreateData, choice)
    void cycle.calculate()
  }

  return reactive({
    ...toRefs(cycle), ...delivery, forms, useBalance,
    byPhone: kind.byPhone,
    keepsEdits: kind.keepsEdits,
    pickupTime: kind.pickupTime,
    useCoupon: (coupon_id: number) => change({ coupon: { coupon_id } }),
    usePoint: () => change({ is_point: orderCreateData.is_point ? 0 : 1 }),
    saveInvoice: (invoice: Invoice) => change(invoice),
    saveBuyerMessage(buyer_message: string) {
      orderCreateData.buyer_message = buyer_message
      cycle.say({ buyer_message })
    },
    selectMemberCardUnit: (member_card_unit: string) => change({ member_card_unit }),
    /** Loads the terms anew: a member card also changes how the order can be paid. */
    selectMemberCard() {
      orderCreateData.is_open_card = orderCreateData.is_open_card ? 0 : 1
      orderCreateData.member_card_unit ??= periodsOf(cycle.paymentData!.recommend_member_card!)[0]?.key
      void cycle.load()
    },
    saveMemberGoodsCard(sku_id: number, item_id: number) {
      orderCreateData.member_goods_card = { ...orderCreateData.member_goods_card, [sku_id]: item_id }
      void cycle.load()
    },
  })
}

export type Checkout = ReturnType<typeof useCheckout>
