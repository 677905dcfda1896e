import { allGoods, nameOf } from '../goods/catalogue'
import { listed } from '../goods/record'
import { firstWare } from '../goods/selling'
import { dropFavourite, favouritesOf, keepFavourite } from './favourites'
import { pageOf } from '../../desk/paging'
import { shop } from '../../desk/shop'

shop.forMember('/api/goodscollect/page', (form, member) => pageOf(favouritesOf(member).map(goods => {
  const { goods_id, goods_image, discount_price } = listed(goods, member)
  return { goods_id, goods_image, discount_price, sku_name: nameOf(firstWare(goods)) }
}), form))

// Adding a favourite again, or removing one that has gone, changes nothing and is answered like the first time.

shop.forMember('/api/goodscollect/add', (form, member) => {
  const goods = form.pick('goods_id', allGoods())
  if (!favouritesOf(member).includes(goods)) keepFavourite(goods, member)
  return 1
})

shop.forMember('/api/goodscollect/iscollect', (form, member) =>
  favouritesOf(member).some(({ goods_id }) => goods_id === form.number('goods_id')) ? 1 : 0)

shop.forMember('/api/goodscollect/delete', (form, member) => {
  dropFavourite(form.number('goods_id'), member)
  return 1
})
