import { ref, watch } from 'vue'
import { loginNumber, store } from '@/store/state'
import { endedLogin, replyTo, sendRequest } from '../request'
import { showToast } from '../toast'

/** How many points the member has; undefined until that is known. What is known stays when it can't be renewed, and nothing is said of it. */
export function useMemberPoints() {
  const points = ref<number>()

  let newest = 0
  async function renew(): Promise<void> {
    if (!store.token) return
    const mine = ++newest
    const login = loginNumber()
    const quiet = points.value !== undefined
    const askFor = (quiet: boolean) =>
      replyTo(sendRequest({ url: '/api/memberaccount/info', data: { account_type: 'point' }, async: false, quiet }))
    // Nothing on the page would ask again.
    const reply = await askFor(true) ?? await askFor(quiet)
    if (mine !== newest || login !== loginNumber()) return
    if (reply?.code === 0 && reply.data) {
      const held = Math.round(Number(reply.data.point ?? Number.NaN))
      if (!Number.isNaN(held)) points.value = held
    } else if (reply && !quiet && !endedLogin(reply)) {
      showToast({ title: reply.message })
    }
  }
  watch(() => store.token !== '', () => void (points.value = undefined))

  return { points, renew }
}
