import { sendRequest } from '../request'
import { skuListRequest } from './buyTypes'
import { withSku, type GoodsSkuDetail } from './record'

/** An activity tells its goods in the SKU that it shows first; one that has been chosen since is on its list. */
export async function inSku<Goods extends GoodsSkuDetail>(goods: Goods, skuId: number): Promise<Goods> {
  if (!skuId || skuId === goods.sku_id) return goods
  const { data } = await sendRequest({ ...skuListRequest(goods)!, async: false, quiet: true })
  const chosen = data.find(({ sku_id }) => Number(sku_id) === skuId)
  return chosen ? { ...goods, ...withSku(goods, chosen) } : goods
}
