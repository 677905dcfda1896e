/** Whether the goods of a page is among the member's favourites. */
import { ref } from 'vue'
import { store } from '@/store/state'
import type { GoodsReply } from '@/types/goods'
import { explain, openLogin } from '../login/session'
import { ask } from '../ask'
import { useBusy } from '../useBusy'

export function useFavourite() {
  const whetherCollection = ref(0)
  const { once } = useBusy()
  let changes = 0

  return {
    whetherCollection,
    /** Call this when a request is sent, and its result with the answer. The answer is ignored if the member has made a change meanwhile. */
    reader() {
      const before = changes
      return (is_collect: number) => {
        if (before === changes) whetherCollection.value = Number(is_collect)
      }
    },
    /** Adds the goods to the favourites, or removes it from them. Promises whether that has worked. */
    edit: ({ goods_id, sku_id, sku_name, sku_image }: Pick<GoodsReply, 'goods_id' | 'sku_id' | 'sku_name' | 'sku_image'>, sku_price: string) =>
      once(async () => {
        if (!store.token) return openLogin()
        const kept = whetherCollection.value === 1
        const reply = await (kept
          ? ask('/api/goodscollect/delete', { goods_id })
          : ask('/api/goodscollect/add', { sku_id, goods_id, sku_name, sku_price, sku_image }))
        const done = Number(reply.data) > 0
        changes++
        if (done) whetherCollection.value = kept ? 0 : 1
        else if (reply.outcome !== 'accepted') explain(reply)
        return done
      }),
  }
}
