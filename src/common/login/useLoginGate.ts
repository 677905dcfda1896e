import { watch } from 'vue'
import { onShow, usePage } from '@/shell/page'
import { restart } from '@/shell/phone/system'
import { abandonLogin, store } from '@/store/state'
import { goBack, isTabPageUrl } from '../page/navigation'
import { offerLogin, openLogin } from './session'

/** The member has been asked to log in, and hasn't done so yet. */
let asked = false

/** Offers a new login when the member's login ends on the page, and again when they try to go on without one. */
export function useLoginOffer(offer: () => void = offerLogin): void {
  const page = usePage()
  watch(() => store.loginRefusals, () => {
    if (!page.shown) return
    asked = true
    offer()
  })
}

/**
 * Restarts the client when a member logs in on a page that shows another member's data. Only the member's record tells who they are,
 * and it may load some time after the login.
 */
function useOwner(): void {
  const page = usePage()
  let owner: number | undefined
  watch(() => page.shown ? store.memberInfo?.member_id : undefined, member => {
    if (!member) return
    owner ??= member
    if (owner === member) return
    abandonLogin()
    restart()
  }, { immediate: true })
}

interface Gate {
  /** The page to open after a login; by default the page itself. */
  route?: () => string
  /** Keeps the page open when a guest comes back without having logged in. */
  stays?: boolean
}

/**
 * Guards a page that needs a member. `load` runs each time the page is shown, and as soon as a guest logs in on it. Guests are
 * sent to the login once. If they come back as guests, a page of the bottom navigation stays open, and any other page closes.
 * Guests who have declined the login on a page above this one aren't sent there again.
 */
export function useLoginGate(load: () => void, { route, stays }: Gate = {}): void {
  const page = usePage()
  let sent = false
  let isNew = true
  useOwner()

  onShow(() => {
    const returns = !isNew
    isNew = false
    if (store.token) {
      sent = asked = false
      return load()
    }
    if (sent) return void (stays || isTabPageUrl(page.route) || goBack())
    if (returns && asked) return
    sent = asked = true
    openLogin(route?.())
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
