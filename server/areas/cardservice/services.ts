/** Services that the stores offer. */
import type { ServiceGoods } from '@/types/reservation'
import { moneyText } from '../../desk/money'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { goodsById, goodsOnSale } from '../goods/catalogue'
import type { Goods } from '../goods/listing'
import { priceFor } from '../goods/prices'
import { recordOf } from '../goods/record'
import { firstWare, salesOf } from '../goods/selling'

const categories: { category_name: string, goods: number[] }[] = [
  { category_name: '设备保养', goods: [181, 182] }, { category_name: '课程体验', goods: [183, 184] },
]

/** Services that only some stores do, with the ids of these stores. */
const places: Record<number, number[]> = { 183: [1, 3], 184: [1, 2] }
export const storesFor = ({ goods_id }: Goods) => places[goods_id] ?? [1, 2, 3]

const services = () => goodsOnSale().filter(({ goods_class }) => goods_class === 4)

export const serviceWith = (sku_id: number) => services().find(({ skus }) => skus.some(sku => sku.sku_id === sku_id)) ?? refuse('该服务已下架')

const listed = (goods: Goods): ServiceGoods => ({
  goods_id: goods.goods_id, goods_name: goods.goods_name, goods_image: goods.images.join(),
  price: moneyText(priceFor(firstWare(goods))), sale_num: salesOf(goods),
})

shop.forAnyone('/cardservice/api/servicescategory/lists', () => categories.map(({ category_name }, place) => ({ category_id: place + 1, category_name })))

shop.forAnyone('/cardservice/api/service/page', form => {
  const category = categories[form.number('service_category') - 1]
  return pageOf(services().filter(({ goods_id }) => !category || category.goods.includes(goods_id)).map(listed), form)
})

shop.forAnyone('/cardservice/api/service/detail', (form, visitor) => {
  const goods = goodsById(form.number('goods_id'))
  if (!goods || !services().includes(goods)) return refuse('该服务已下架')
  return { goods_sku_detail: { ...recordOf(firstWare(goods), visitor), sale_store: storesFor(goods).join() } }
})
