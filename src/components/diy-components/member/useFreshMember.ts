import { watch } from 'vue'
import { firstPages, identityOf, logout, serveAs, storedIdentity } from '@/common/login/session'
import { redirectTo } from '@/common/page/navigation'
import { ask, onlyThisLogin, onlyZero } from '@/common/ask'
import { useStage } from '@/common/useStage'
import { usePage } from '@/shell/page'
import { setMemberInfo, store } from '@/store/state'
import type { Member } from '@/types/member'
import { useWidgetData } from '../frame'

/** Renews the stored member record while the widget is seen. If the member's identity is still unknown, its first page opens. */
export function useFreshMember(): void {
  const page = usePage()

  const stage = useStage()
  const getMemberInfo = () => stage.begin(async (still): Promise<{ data?: null }> => {
    if (!store.token) {
      if (store.memberInfo) setMemberInfo(null)
      return { data: null }
    }
    const { outcome, data: member } = await still(ask('/api/member/info', 'quiet').then(onlyZero).then(onlyThisLogin()))
    if (outcome !== 'accepted') return {}
    if (!member) {
      // The shop no longer knows the member.
      logout()
      return {}
    }
    // The record comes without the number of coupons, which is loaded next.
    setMemberInfo({ ...store.memberInfo, ...member })
    if (!storedIdentity()) settleIdentity(member)
    const { data: coupon_num } = await still(ask('/coupon/api/coupon/num', 'twice').then(onlyThisLogin()))
    if (coupon_num !== undefined && store.memberInfo) setMemberInfo({ ...store.memberInfo, coupon_num })
    return { data: null }
  })

  function settleIdentity(member: Member): void {
    const identity = identityOf(member)
    serveAs(identity)
    if (page.shown) redirectTo(firstPages[identity], {}, 'redirectTo')
  }

  const { load } = useWidgetData<null>(async () => await getMemberInfo() ?? {}, null)
  watch(() => store.token !== '', load)
}
