import { ref, watch } from 'vue'
import { store } from '@/store/state'
import { ask, onlyThisLogin, onlyZero, tellWhy } from '../ask'
import { useStage } from '../useStage'

/** How many points the member has; undefined until that is known. If they can't be renewed, the known number stays, without a message. */
export function useMemberPoints() {
  const points = ref<number>()

  const stage = useStage()
  const renew = () => stage.begin(async still => {
    if (!store.token) return
    // Asked "twice", since nothing on the page would ask again.
    const reply = await still(ask('/api/memberaccount/info', { account_type: 'point' }, 'twice').then(onlyZero).then(onlyThisLogin()))
    if (reply.data) {
      const held = Math.round(reply.data.point ?? Number.NaN)
      if (!Number.isNaN(held)) points.value = held
    } else if (store.token && points.value === undefined) tellWhy(reply)
  })
  watch(() => store.token !== '', () => void (points.value = undefined))

  return { points, renew }
}
