import { shallowRef, watch } from 'vue'
import type { Reply } from '@/common/ask'
import { getMemberInfo } from '@/common/login/session'
import { usePage } from '@/shell/page'
import { presentLogin, store } from '@/store/state'

interface Gift<Due> {
  /** The gift that is due now: null for none, undefined when the shop can't be asked. */
  fetchDue: () => Promise<Due | null | undefined>
  claim: (due: Due) => Promise<Reply>
  /** Shows what has been given. */
  open: () => void
}

/** A gift of the shop is claimed once, when the member sees the page, and shown as soon as it's his. */
export function useDueGift<Due>({ fetchDue, claim, open }: Gift<Due>) {
  const page = usePage()
  const gift = shallowRef<Due>()
  /** The number of the login for which the gift has been asked for. */
  let asked = -1

  async function init(): Promise<void> {
    const login = presentLogin()
    const inSight = () => page.shown && login === presentLogin()
    if (!store.memberInfo || !page.shown || asked === login) return
    asked = login
    const due = await fetchDue()
    if (due === null) return
    const reply = due && inSight() ? await claim(due) : undefined
    if (reply?.outcome === 'refused') return
    // If the gift is no longer due, it was given although the answer got lost. Otherwise it is claimed again when the member comes back.
    if (!due || !(reply?.outcome === 'accepted' || await fetchDue() === null)) return void (asked = -1)
    if (login !== presentLogin()) return
    gift.value = due
    open()
    void getMemberInfo(true)
  }
  watch([() => page.shown, () => store.memberInfo?.member_id], init, { immediate: true })

  return gift
}
