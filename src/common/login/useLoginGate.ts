import { watch } from 'vue'
import { onShow, usePage } from '@/shell/page'
import { store } from '@/store/state'
import { goBack, isTabPageUrl } from '../page/navigation'
import { openLogin } from './session'

interface Gate {
  /** Prepares the page for being seen by a guest. */
  asGuest?: () => void
  /** Where the member wanted to go; the page itself unless told. */
  route?: () => string
}

/**
 * For a page that needs a member: `load` runs each time he sees the page, and as soon as he logs in on it. A guest is
 * sent to the login once. If he comes back as a guest, a page of the bottom navigation stays, any other one closes.
 */
export function useLoginGate(load: () => void, { asGuest = () => {}, route }: Gate = {}): void {
  const page = usePage()
  let sent = false

  onShow(() => {
    if (store.token) {
      sent = false
      return load()
    }
    asGuest()
    if (!sent) openLogin(route?.())
    else if (!isTabPageUrl(page.route)) goBack()
    sent = true
  })

  // A token that is only renewed is no login.
  watch(() => store.token !== '', loggedIn => {
    if (loggedIn && page.shown) load()
  })
}
