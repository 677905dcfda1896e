import { watch } from 'vue'
import { onShow, usePage } from '@/shell/page'
import { restart } from '@/shell/phone/system'
import { abandonLogin, store } from '@/store/state'
import { goBack, isTabPageUrl } from '../page/navigation'
import { offerLogin, openLogin } from './session'

/** The member has been asked to log in, and hasn't done so yet. */
let asked = false

/** A member whose login ends on the page is told so, and again when he tries to go on without one. */
export function useLoginOffer(offer: () => void = offerLogin): void {
  const page = usePage()
  watch(() => store.loginRefusals, () => {
    if (!page.shown) return
    asked = true
    offer()
  })
}

/**
 * Another member than the one whose data the page shows begins the client anew. The shop's answer may tell only after a while who has
 * logged in.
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
  /** Where a login leads; to the page itself unless told. */
  route?: () => string
  /** The page stays open for a guest who comes back from the login without one. */
  stays?: boolean
}

/**
 * For a page that needs a member: `load` runs each time he sees the page, and as soon as he logs in on it. A guest is
 * sent to the login once. If he comes back as a guest, a page of the bottom navigation stays, any other one closes.
 * Who has declined the login on a page that lay above isn't sent there again.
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
