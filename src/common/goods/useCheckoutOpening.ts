import { usePage } from '@/shell/page'
import { removeStorage } from '@/shell/phone/storage'
import { handOver } from '../checkout/purchase'
import { redirectTo } from '../page/navigation'
import { useDelayedJump } from '../page/useDelayedJump'
import { useBusy } from '../useBusy'
import { buyTypes, type SkuBuyType } from './buyTypes'

/** Hands an order to the checkout of its buy type, which begins with what it finds in the storage; one at a time. */
export function useCheckoutOpening() {
  const { busy, once } = useBusy()
  const jump = useDelayedJump()
  const page = usePage()

  const openCheckout = (type: SkuBuyType, order: object) => once(async () => {
    // The member may have left while the caller waited for the shop. Another page may have handed over an order since.
    if (!page.shown) return
    const { page: checkout, key } = buyTypes[type].checkout!
    // Otherwise the checkout would begin with the delivery that was chosen for the last order.
    removeStorage('delivery')
    handOver(key, order)
    return jump(() => redirectTo(checkout))
  })

  return { busy, openCheckout }
}
