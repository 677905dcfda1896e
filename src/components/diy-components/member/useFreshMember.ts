import { watch } from 'vue'
import { firstPages, identityOf, logout, serveAs, storedIdentity } from '@/common/login/session'
import { redirectTo } from '@/common/page/navigation'
import { ask, sendRequest } from '@/common/request'
import { usePage } from '@/shell/page'
import { loginNumber, setMemberInfo, store } from '@/store/state'
import type { Member } from '@/types/member'
import { useWidgetData } from '../frame'

/** Keeps the shared record of the member fresh while his widget is seen, and settles who he is where nobody knows yet. */
export function useFreshMember(): void {
  const page = usePage()

  let turn = 0
  async function getMemberInfo(): Promise<null | undefined> {
    const [mine, login] = [++turn, loginNumber()]
    const isPresent = () => mine === turn && login === loginNumber()
    if (!store.token) {
      if (store.memberInfo) setMemberInfo(null)
      return null
    }
    const reply = await sendRequest({ url: '/api/member/info', data: {}, async: false, quiet: true })
    if (reply.code !== 0 || !isPresent()) return undefined
    // The shop no longer knows him.
    if (!reply.data) return void logout()
    // The number of his coupons comes after it.
    setMemberInfo({ ...store.memberInfo, ...reply.data })
    if (!storedIdentity()) settleIdentity(reply.data)
    const coupon_num = await ask('/coupon/api/coupon/num', undefined, { quiet: true })
    if (coupon_num !== undefined && isPresent() && store.memberInfo) setMemberInfo({ ...store.memberInfo, coupon_num })
    return null
  }

  function settleIdentity(member: Member): void {
    const identity = identityOf(member)
    serveAs(identity)
    if (page.shown) redirectTo(firstPages[identity], {}, 'redirectTo')
  }

  const { load } = useWidgetData<null>(getMemberInfo, null)
  watch(() => store.token !== '', load)
}
