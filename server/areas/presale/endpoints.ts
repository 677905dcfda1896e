/** Goods that are paid for in advance. */
import type { PresaleGoods } from '@/types/presale'
import { moneyText } from '../../desk/money'
import { pickedOf } from '../../desk/paging'
import { shop } from '../../desk/shop'
import { goodsById } from '../goods/catalogue'
import { priceFor } from '../goods/prices'
import { firstWare } from '../goods/selling'

const presales = [106, 141, 109, 133, 110, 144, 154].map((goods_id, index) => ({ presale_id: index + 1, goods_id }))

shop.forAnyone('/presale/api/goods/lists', (form, visitor) => {
  const found = presales.flatMap(({ presale_id, goods_id }): PresaleGoods[] => {
    const goods = goodsById(goods_id)
    if (!goods?.on_sale) return []
    const [price, own] = [priceFor(firstWare(goods)), priceFor(firstWare(goods), visitor)]
    return [{ presale_id, goods_name: goods.goods_name, goods_image: goods.images.join(), price: moneyText(price), member_price: own < price ? moneyText(own) : '' }]
  })
  return pickedOf(found, form, 'goods_id_arr', 'presale_id') ?? found.slice(0, form.number('num'))
})
