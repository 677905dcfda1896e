import { watch } from 'vue'
import { onShow, usePage } from '@/shell/page'
import { store } from '@/store/state'
import { goBack, isTabPageUrl } from '../page/navigation'
import { offerLogin, openLogin } from './session'

/** A member whose login ends on the page is told so, and again when he tries to go on without one. */
export function useLoginOffer(offer: () => void = offerLogin): void {
  const page = usePage()
  watch(() => store.loginRefusals, () => page.shown && offer())
}

/**
 * For a page that needs a member: `load` runs each time he sees the page, and as soon as he logs in on it. A guest is
 * sent to the login once. If he comes back as a guest, a page of the bottom navigation stays, any other one closes.
 * `route` names where a login leads; to the page itself without it.
 */
export function useLoginGate(load: () => void, { route }: { route?: () => string } = {}): void {
  const page = usePage()
  let sent = false

  onShow(() => {
    if (store.token) {
      sent = false
      return load()
    }
    if (!sent) openLogin(route?.())
    else if (!isTabPageUrl(page.route)) goBack()
    sent = true
  })

  // A token that is only renewed is no login.
  watch(() => store.token !== '', loggedIn => {
    if (!loggedIn || !page.shown) return
    sent = false
    load()
  })

  useLoginOffer(async () => {
    if (!sent) sent = await offerLogin(route?.())
  })
}
