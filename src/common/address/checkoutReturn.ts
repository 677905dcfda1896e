/** Leads from the choice of an address back to the checkout, which then loads again. */
import { removeStorage, setStorage } from '@/shell/phone/storage'
import { useWayOn } from '../member/keptRecords'
import { leaveForAddress } from '../page/navigation'
import { knownRoute } from '../page/outsideAddress'

/** Storage key of the note that the checkout finds when it is shown again. */
const KEY = 'addressBack'

/** Reads the checkout from the `back` of a link, and notes it for the return. Without one, the note of an earlier choice is removed. */
export function checkoutBehind(back: string | undefined): string | undefined {
  const checkout = knownRoute(back)
  if (checkout) setStorage(KEY, checkout)
  else removeStorage(KEY)
  return checkout
}

/** Leads back to the checkout once the shop has the chosen address. */
export function useReturnToCheckout() {
  const leadOn = useWayOn()
  return (checkout: string) => {
    // If the member has gone back there before the shop's answer, the checkout has used up the first note.
    setStorage(KEY, checkout)
    leadOn(() => leaveForAddress(checkout, '/pages_tool/member/address_edit', '/pages_tool/member/address'))
  }
}

export { KEY as addressBack }
