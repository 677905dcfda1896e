import { brands } from '../goodsbrand/brands'
import { couponType } from '../coupon/couponTypes'
import { refuse } from '../../desk/refusal'
import { allGoods, goodsById, goodsOnSale, skillsOnSale, wareById, waresOf } from '../goods/catalogue'
import type { Goods } from '../goods/listing'
import { priceFor } from '../goods/prices'
import { introductionOf, listed, listedWithGame, recordOf } from '../goods/record'
import { firstWare, salesOf } from '../goods/selling'
import { card, recommendedFor } from './recommendations'
import { pageOf } from '../../desk/paging'
import { shop } from '../../desk/shop'

/** Pages of escorts ask for the same record under another path. */
for (const path of ['/api/goodssku/detail', '/api/goodssku/goodsDetail'] as const) {
  shop.forAnyone(path, (form, visitor) => {
    const goods = goodsById(form.number('goods_id'))
    const ware = wareById(form.number('sku_id')) ?? (goods && firstWare(goods))
    return { goods_sku_detail: ware ? recordOf(ware, visitor) : null }
  })
}

shop.forAnyone('/api/goodssku/goodsSku', (form, visitor) =>
  waresOf(form.pick('goods_id', allGoods())).map(ware => recordOf(ware, visitor)))

shop.forAnyone('/api/goodssku/recommend', (form, visitor) => {
  const { config, goods } = recommendedFor(form.text('route'))
  return { config, ...pageOf(goods.map(entry => listed(entry, visitor)), form) }
})

const wordsOf = (goods: Goods) => `${goods.goods_name} ${introductionOf(goods)}`.toLowerCase()
const categoriesOf = ({ category_id, games, skill }: Goods) => [category_id, ...games, ...skill?.categories ?? []]

const measures: Record<string, (goods: Goods) => number> = { sale_num: salesOf, discount_price: goods => priceFor(firstWare(goods)) }

shop.forAnyone('/api/goodssku/page', (form, visitor) => {
  const [keyword, category, brand, coupon] = [form.text('keyword').trim().toLowerCase(), form.number('category_id'), form.number('brand_id'), form.number('coupon')]
  const ids = form.text('goods_id_arr').split(',').map(Number).filter(Boolean)
  const among = (id: number, chosen: readonly number[] = []) => !chosen.length || chosen.includes(id)
  // A search for a name or a game shows escorts first.
  const found = [...keyword || category ? skillsOnSale() : [], ...goodsOnSale()].filter(goods =>
    wordsOf(goods).includes(keyword) && (!category || categoriesOf(goods).includes(category))
    && among(goods.goods_id, ids) && (!coupon || among(goods.goods_id, couponType(coupon)?.goods))
    && (!brand || brands.find(({ brand_id }) => brand_id === brand)?.goods.includes(goods.goods_id)))
  const measure = measures[form.text('order')]
  if (measure) found.sort((one, other) => (measure(one) - measure(other)) * (form.text('sort') === 'desc' ? -1 : 1))
  return { ...pageOf(found.map(goods => (category ? listed : listedWithGame)(goods, visitor)), form), config: { ...card, cartEvent: 'cart', style: 'icon-add' } }
})

/** The ways to sort the lists of goods on decorated pages. */
const sortings: Record<string, (one: Goods, other: Goods) => number> = {
  sales: (one, other) => salesOf(other) - salesOf(one),
  price: (one, other) => priceFor(firstWare(one)) - priceFor(firstWare(other)),
  news: (one, other) => other.goods_id - one.goods_id,
}

shop.forAnyone('/api/goodssku/components', (form, visitor) => {
  const [num, category, ids] = [form.number('num'), form.number('category_id'), form.text('goods_id_arr').split(',').filter(Boolean).map(Number)]
  const found = goodsOnSale()
    .filter(({ goods_id, category_id, games }) =>
      ids.length ? ids.includes(goods_id) : !category || category_id === category || games.includes(category))
    .sort(sortings[form.text('order')] ?? ((one, other) => ids.indexOf(one.goods_id) - ids.indexOf(other.goods_id)))
  return (num || ids.length ? found.slice(0, num || undefined) : []).map(goods => listed(goods, visitor))
})

shop.forAnyone('/api/goodssku/getInfoForCategory', (form, visitor) => recordOf(wareById(form.number('sku_id')) ?? refuse('商品不存在'), visitor))

shop.forAnyone('/api/goodssku/goodsSkuByCategory', (form, visitor) =>
  waresOf(form.pick('goods_id', allGoods())).map(ware => recordOf(ware, visitor)))
