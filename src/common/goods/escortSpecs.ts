/** Escorts publish their time at two prices, without specs. This makes a spec of the prices, so that the picker can offer the choice. */
import { now } from '@/shell/phone/clock'
import type { GoodsReply, SkuReply, SkuSpec, SpecGroup } from '@/types/goods'
import { ask } from '../ask'
import { listOf } from '../values/json'

/** Loads the specs that an escort's page adds to the goods. Fails when the shop doesn't answer with the SKUs. */
export async function ensureEscortSpecFormat({ dailian_id, goods_id, sku_id, goods_spec_format }: GoodsReply): Promise<Partial<GoodsReply>> {
  if (!(Number(dailian_id) > 0) || listOf(goods_spec_format).length) return {}
  const reply = await ask('/api/goodssku/goodsSku', { goods_id }, 'quiet')
  if (reply.outcome !== 'accepted') throw new Error('No SKUs')
  const specs = buildEscortSpecFormatFromSkus(reply.data, sku_id)
  return specs ? { goods_spec_format: JSON.stringify(specs) } : {}
}

export function buildEscortSpecFormatFromSkus(skus: SkuReply[] | null | undefined, skuId: number | undefined): SpecGroup[] | null {
  if (!skus?.length) return null
  const time = now()
  const group = { spec_id: -time, spec_name: '订单类型' }
  return [{
    ...group,
    value: skus.map((sku, place) => ({
      ...group,
      spec_value_id: -(time + place + 1),
      spec_value_name: listOf<SkuSpec>(sku.sku_spec_format)[0]?.spec_value_name
        || (sku as { spec_name?: string }).spec_name
        || (skus.length === 1 ? '普通基础单' : `规格${place + 1}`),
      sku_id: sku.sku_id,
      selected: skuId ? String(sku.sku_id) === String(skuId) : place === 0,
      image: '',
    })),
  }]
}
