/** The checkout of gift cards. */
import { computed, reactive } from 'vue'
import type { CheckoutKind, Chosen, Costs } from '@/common/checkout/checkoutKind'
import { costsOf, endpoint, ordering, termsOf } from '@/common/checkout/endpoint'
import { useCheckout } from '@/common/checkout/useCheckout'
import { buyTypes } from '@/common/goods/buyTypes'
import type { GiftcardPurchase } from '@/types/giftcard'

interface PurchaseCosts extends Costs {
  purchase: GiftcardPurchase
}

const CALCULATE = '/giftcard/api/ordercreate/calculate'
const ORDERS = '/pages_promotion/giftcard/order_list'

const fieldsOf = ({ giftcard_id, media_id, media_path, num, order_key, buyer_message }: Chosen) =>
  ({ giftcard_id, media_id, media_path, num, order_key, buyer_message })
const costsFrom = (purchase: GiftcardPurchase): PurchaseCosts =>
  ({ ...costsOf({ pay_money: purchase.pay_money, goods_num: purchase.num, order_key: purchase.order_key }), purchase })

const kind: CheckoutKind = {
  api: {
    payment: endpoint(CALCULATE, fieldsOf, purchase => termsOf({ order_key: purchase.order_key ?? '', needsNoBuyer: true, costs: costsFrom(purchase) })),
    calculate: endpoint(CALCULATE, fieldsOf, costsFrom),
    create: ordering('/giftcard/api/ordercreate/create', fieldsOf),
  },
  createDataKey: buyTypes.giftcard.checkout!.key,
  ordersPage: ORDERS, paidPage: ORDERS, freePage: ORDERS, keepsEdits: true,
}

export function useGiftcardCheckout(openPayment: (out_trade_no: string) => Promise<unknown>) {
  const checkout = useCheckout(kind, openPayment)

  const purchase = computed(() => (checkout.calculateData as PurchaseCosts | undefined)?.purchase)

  return reactive({
    checkout, purchase,
    /** If the shop refuses the quantity, the last one that it has accepted comes back, whatever was typed in between. */
    async changeNumber(typed: number | string, takeBack: () => void): Promise<void> {
      const { orderCreateData } = checkout
      const num = Number(typed)
      if (!Number.isInteger(num) || num < 1 || num === orderCreateData.num) return
      checkout.callOff()
      orderCreateData.num = num
      await checkout.calculate()
      if (orderCreateData.num !== num) return
      const agreed = purchase.value!.num
      if (agreed === num) return checkout.keepChoice({ num })
      // Without an answer nobody knows whether the shop accepts the quantity.
      if (checkout.failed && !checkout.refusal) return
      orderCreateData.num = agreed
      takeBack()
      if (checkout.refusal) await checkout.calculate()
    },
  })
}
