import { ref, watch } from 'vue'
import { loginNumber, store } from '@/store/state'
import { ask, onlyZero, tellWhy } from '../ask'

/** How many points the member has; undefined until that is known. What is known stays when it can't be renewed, and nothing is said of it. */
export function useMemberPoints() {
  const points = ref<number>()

  let newest = 0
  async function renew(): Promise<void> {
    if (!store.token) return
    const mine = ++newest
    const login = loginNumber()
    // Asked "twice", since nothing on the page would ask again.
    const reply = await ask('/api/memberaccount/info', { account_type: 'point' }, 'twice').then(onlyZero)
    if (mine !== newest || login !== loginNumber()) return
    if (reply.data) {
      const held = Math.round(Number(reply.data.point ?? Number.NaN))
      if (!Number.isNaN(held)) points.value = held
    } else if (points.value === undefined) tellWhy(reply)
  }
  watch(() => store.token !== '', () => void (points.value = undefined))

  return { points, renew }
}
