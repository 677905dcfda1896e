import { watch } from 'vue'
import { firstPages, identityOf, logout, serveAs, storedIdentity } from '@/common/login/session'
import { redirectTo } from '@/common/page/navigation'
import { ask, onlyZero } from '@/common/ask'
import { usePage } from '@/shell/page'
import { loginNumber, setMemberInfo, store } from '@/store/state'
import type { Member } from '@/types/member'
import { useWidgetData } from '../frame'

/** Keeps the stored member record fresh while the widget is seen. If his identity is still unknown, the first page for it opens. */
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
      // The shop no longer knows the member.
      logout()
      return {}
    }
    // The record comes without the number of coupons, which is asked for next.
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
