/** Orders of what lies on the shop's shelves. */
import { imageOf, nameOf, type Ware } from '../goods/catalogue'
import { priceFor } from '../goods/prices'
import type { Account } from '../member/members'
import { newOrder } from './record'

/** At the prices of who buys. */
export const newGoodsOrder = (buyer: Account, items: { ware: Ware, num: number }[], buyer_message = '') => newOrder({
  member_id: buyer.member_id, buyer_message,
  lines: items.map(({ ware, num }) => ({
    goods_id: ware.goods.goods_id, sku_id: ware.sku.sku_id, goods_name: ware.goods.goods_name, sku_name: nameOf(ware), sku_image: imageOf(ware),
    price: priceFor(ware, buyer), num,
  })),
})
