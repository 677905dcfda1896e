import { firstWare, goodsById, nameOf } from '../goods/catalogue'
import { listed } from '../goods/record'
import { dropFavourite, favouritesOf, keepFavourite } from './favourites'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'

shop.forMember('/api/goodscollect/page', (form, member) => pageOf(favouritesOf(member).map(id => {
  const goods = goodsById(id)!
  const { goods_id, goods_image, discount_price } = listed(goods, member)
  return { goods_id, goods_image, discount_price, sku_name: nameOf(firstWare(goods)) }
}), form))

// Whoever asks for what already is, with a second tap or from another phone, is told the same.

shop.forMember('/api/goodscollect/add', (form, member) => {
  const { goods_id } = goodsById(form.number('goods_id')) ?? refuse('商品不存在')
  if (!favouritesOf(member).includes(goods_id)) keepFavourite(goods_id, member)
  return 1
})

shop.forMember('/api/goodscollect/delete', (form, member) => {
  dropFavourite(form.number('goods_id'), member)
  return 1
})
