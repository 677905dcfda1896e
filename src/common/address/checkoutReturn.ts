/** Whoever chooses an address for an order goes back to its checkout, which then loads anew. */
import { removeStorage, setStorage } from '@/shell/phone/storage'
import { leaveForAddress } from '../page/navigation'
import { knownRoute } from '../page/outsideAddress'

/** The checkout finds this when it shows again. */
const KEY = 'addressBack'

/** Takes the `back` of a link. What an earlier choice has left behind leads nowhere any more. */
export function checkoutBehind(back: string | undefined): string | undefined {
  const checkout = knownRoute(back)
  if (checkout) setStorage(KEY, checkout)
  else removeStorage(KEY)
  return checkout
}

export const returnToCheckout = (checkout: string) => leaveForAddress(checkout, '/pages_tool/member/address_edit', '/pages_tool/member/address')

export { KEY as addressBack }
