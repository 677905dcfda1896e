import { onScopeDispose, shallowRef, watch } from 'vue'
import { skuListRequest } from '@/common/goods/buyTypes'
import type { GoodsSkuDetail } from '@/common/goods/record'
import { HOME, redirectTo } from '@/common/page/navigation'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { sendRequest } from '@/common/request'
import type { SkuReply } from '@/types/goods'

/** The SKUs that a goods can be had in, by their ids. */
export function useSkuList(goods: () => GoodsSkuDetail | undefined) {
  const jump = useDelayedJump()
  const skus = shallowRef<Map<number, SkuReply>>()
  /** The goods whose list is under way. */
  let asked: number | undefined

  /** The old list serves until the new one is there. */
  async function renew() {
    const record = goods()
    if (!record || record.goods_id === asked) return
    const request = skuListRequest(record)
    if (!request) return keep(record.sku_list ?? [])
    asked = record.goods_id
    const reply = await sendRequest({ ...request, async: false, quiet: skus.value !== undefined }).catch(() => undefined)
    if (record.goods_id !== asked) return
    asked = undefined
    if (!reply) return
    if (reply.code >= 0) keep(reply.data)
    else if (!skus.value) void jump(() => redirectTo(HOME))
  }
  const keep = (list: SkuReply[]) => void (skus.value = new Map(list.map(sku => [Number(sku.sku_id), sku])))

  watch(() => goods()?.goods_id, () => {
    skus.value = undefined
    void renew()
  }, { immediate: true })
  onScopeDispose(() => (asked = undefined))

  return { skus, renew }
}
