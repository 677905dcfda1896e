import { allGoods, goodsById, wareById, waresOf } from '../goods/catalogue'
import { listed, recordOf } from '../goods/record'
import { firstWare } from '../goods/selling'
import { recommendedFor } from './recommendations'
import { pageOf } from '../../desk/paging'
import { shop } from '../../desk/shop'

/** Pages of escorts have an address of their own for it. */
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
