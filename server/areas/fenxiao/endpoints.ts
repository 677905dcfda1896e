import { pageOf } from '../../desk/paging'
import { shop } from '../../desk/shop'
import { commissionGoods, commissionItem, follow, unfollow } from './goods'

shop.forAnyone('/fenxiao/api/goods/page', (form, visitor) => {
  const chosen = form.has('goods_id_arr') ? form.text('goods_id_arr').split(',') : undefined
  const category = form.number('category_id')
  const found = commissionGoods()
    .filter(({ goods_id }) => !chosen || chosen.includes(String(goods_id)))
    .filter(({ category_id, games }) => !category || category_id === category || games.includes(category))
    .map(goods => commissionItem(goods, visitor))
  return form.text('page_size') === '0' ? { list: found, count: found.length } : pageOf(found, form)
})

shop.forMember('/fenxiao/api/goodscollect/add', (form, member) => follow(form.pick('goods_id', commissionGoods()), member))

shop.forMember('/fenxiao/api/goodscollect/delete', (form, member) => {
  unfollow(form.number('collect_id'), member)
  return null
})
