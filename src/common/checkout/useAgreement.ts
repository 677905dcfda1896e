/** What a member agrees to when he submits his order, and whether the shop still says the same then. */
import { usePage } from '@/shell/page'
import { useConsent, type Consent } from '../payment/consent'
import { NO_ANSWER, showToast } from '../toast'
import { toCents } from '../values/cents'
import type { CheckoutKind } from './checkoutKind'
import type { CheckoutTerms } from './useTerms'

export const CHANGED = '订单金额已更新，请重新提交'

export function useAgreement({ takes }: CheckoutKind, terms: CheckoutTerms) {
  const { orderCreateData, paymentData, calculateData, price } = terms
  const page = usePage()

  /** What he has read and chosen. He orders this, or nothing. */
  function shown() {
    const { order_key, latitude, longitude, address, ...choices } = terms.handleCreateData()
    const { name, mobile, full_address, address: street } = calculateData.value?.delivery?.member_address ?? {}
    return {
      amounts: [toCents(calculateData.value?.pay_money), paymentData.value && takes?.(paymentData.value)].join(),
      destination: [orderCreateData.delivery.store_id, orderCreateData.deliveryTime, name, mobile, full_address, street].join(),
      choices: JSON.stringify(Object.entries(choices).sort(([one], [other]) => one < other ? -1 : 1)),
    }
  }

  /**
   * A discount may end while he fills in the form, a store may close, and he may choose another address in another tab. If the
   * shop says something else by now, he is told.
   */
  async function isStillSo(consent: Consent): Promise<boolean> {
    if (price.isFresh()) return consent.holds()
    const read = shown()
    await terms.renewCosts()
    if (consent.holds() && price.isFresh()) return true
    if (!page.shown || !price.current) return false
    const { amounts, destination } = shown()
    const isMoved = destination !== read.destination
    showToast({ title: !price.isFresh() ? NO_ANSWER : isMoved && amounts === read.amounts ? '收货信息已更新，请重新提交' : CHANGED })
    // Other stores may serve another address.
    if (isMoved) await terms.refresh()
    return false
  }

  return { shown, isStillSo, consents: useConsent(shown) }
}
