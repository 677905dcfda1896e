import { setStorage } from '@/shell/phone/storage'
import { setGlobalStoreInfo } from '@/store/state'
import type { StoreInfo } from '@/types/store'
import { getCartNumber } from '../cart/cartSummary'
import { getCurrRoute, HOME, redirectTo, tabRouteMatch } from '../page/navigation'

/** Makes a store the chosen one; with `handOver` the member goes on at the home page. */
export function changeStore(chosen?: StoreInfo | null, handOver = false): void {
  if (chosen) setGlobalStoreInfo(chosen)
  if (!handOver || tabRouteMatch(HOME, getCurrRoute())) return
  setStorage('manual_change_store', true)
  getCartNumber()
  redirectTo(HOME)
}
