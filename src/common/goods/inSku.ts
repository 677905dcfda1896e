import { ask } from '../ask'
import { skuListRequest, type SkuListRequest } from './buyTypes'
import { withSku, type GoodsSkuDetail } from './record'

/** An activity tells its goods in the SKU that it shows first; one that has been chosen since is on its list. */
export async function inSku<Goods extends GoodsSkuDetail>(goods: Goods, skuId: number): Promise<Goods> {
  if (!skuId || skuId === goods.sku_id) return goods
  const { url, data } = skuListRequest(goods)!
  const { data: skus } = await ask<SkuListRequest['url']>(url, data as never, 'quiet')
  if (!skus) throw new Error('No SKUs')
  const chosen = skus.find(({ sku_id }) => Number(sku_id) === skuId)
  return chosen ? { ...goods, ...withSku(goods, chosen) } : goods
}
