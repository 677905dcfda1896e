/** The terms that a member reads and agrees to by submitting the order, and whether the shop still offers the same. */
import { tellChange, useConsent, type Consent } from '../payment/consent'
import { toCents } from '../values/cents'
import type { CheckoutKind } from './checkoutKind'
import type { CheckoutTerms } from './useTerms'

/** Parts of the order that may have changed, in the order in which the member is told. */
const names = { amounts: '订单金额', goods: '商品', destination: '收货信息', choices: '订单信息' }

export function useAgreement({ extraCost }: CheckoutKind, terms: CheckoutTerms) {
  const { orderCreateData, paymentData, calculateData } = terms

  /** All that the page shows of the order. This is ordered, or nothing. */
  function shownTerms(): typeof names {
    const { pay_money, goods_num, goods_list = [], delivery } = calculateData.value ?? {}
    const { name, mobile, full_address, address: street } = delivery?.member_address ?? {}
    return {
      amounts: [toCents(pay_money), paymentData.value && extraCost?.(paymentData.value)].join(),
      goods: [goods_num, ...goods_list.flatMap(({ sku_id, num }) => [sku_id, num])].join(),
      destination: [orderCreateData.delivery.store_id, orderCreateData.deliveryTime, name, mobile, full_address, street].join(),
      choices: terms.choices(),
    }
  }

  /**
   * Asks the shop again before anything is ordered: a discount may end while the member fills in the form, a store may close, and
   * cart and address may change in another tab. If anything has changed, the member is told.
   */
  async function isStillSo(consent: Consent): Promise<boolean> {
    const read = consent.isUnchanged() ? shownTerms() : undefined
    const isKnown = await terms.renewForOrder()
    if (!isKnown || !consent.lasts()) return false
    if (consent.isUnchanged()) return true
    const present = shownTerms()
    const changes = (Object.keys(names) as (keyof typeof names)[]).filter(part => present[part] !== read?.[part])
    // Other stores may serve another address.
    if (changes.includes('destination')) void terms.renew()
    if (changes[0]) await tellChange(`${names[changes[0]]}已更新，请重新提交`)
    return false
  }

  return { shownTerms, isStillSo, consents: useConsent(shownTerms) }
}
