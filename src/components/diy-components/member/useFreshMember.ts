import { watch } from 'vue'
import { firstPages, identityOf, logout, serveAs, storedIdentity } from '@/common/login/session'
import { redirectTo } from '@/common/page/navigation'
import { ask, onlyZero } from '@/common/ask'
import { usePage } from '@/shell/page'
import { loginNumber, setMemberInfo, store } from '@/store/state'
import type { Member } from '@/types/member'
import { useWidgetData } from '../frame'

/** Keeps the shared record of the member fresh while his widget is seen, and settles who he is where nobody knows yet. */
export function useFreshMember(): void {
  const page = usePage()

  let turn = 0
  async function getMemberInfo(): Promise<{ data?: null }> {
    const [mine, login] = [++turn, loginNumber()]
    const isPresent = () => mine === turn && login === loginNumber()
    if (!store.token) {
      if (store.memberInfo) setMemberInfo(null)
      return { data: null }
    }
    const { outcome, data: member } = await ask('/api/member/info', 'quiet').then(onlyZero)
    if (outcome !== 'accepted' || !isPresent()) return {}
    if (!member) {
      // The shop no longer knows him.
      logout()
      return {}
    }
    // The number of his coupons comes after it.
    setMemberInfo({ ...store.memberInfo, ...member })
    if (!storedIdentity()) settleIdentity(member)
    const { data: coupon_num } = await ask('/coupon/api/coupon/num', 'twice')
    if (coupon_num !== undefined && isPresent() && store.memberInfo) setMemberInfo({ ...store.memberInfo, coupon_num })
    return { data: null }
  }

  function settleIdentity(member: Member): void {
    const identity = identityOf(member)
    serveAs(identity)
    if (page.shown) redirectTo(firstPages[identity], {}, 'redirectTo')
  }

  const { load } = useWidgetData<null>(getMemberInfo, null)
  watch(() => store.token !== '', load)
}
