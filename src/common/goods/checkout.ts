import { removeStorage, setStorage } from '@/shell/storage'
import { redirectTo } from '../page/navigation'
import { buyTypes, type SkuBuyType } from './buyTypes'

/** Hands an order to the checkout of its buy type, which begins with what it finds in the storage. */
export function openCheckout(type: SkuBuyType, order: object): void {
  const { page, key } = buyTypes[type].checkout!
  // How the last order was delivered says nothing about this one.
  removeStorage('delivery')
  setStorage(key, order)
  redirectTo(page)
}
