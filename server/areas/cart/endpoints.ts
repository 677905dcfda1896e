import { wareById } from '../goods/catalogue'
import { priceFor } from '../goods/prices'
import { mustBeAvailable } from '../goods/selling'
import type { Account } from '../member/members'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { cartOf, putIntoCart } from './carts'

const countOf = (member: Account, goodsId: number) => cartOf(member)
  .filter(({ ware }) => ware.goods.goods_id === goodsId)
  .reduce((sum, { line }) => sum + line.num, 0)

shop.forMember('/api/cart/lists', (_, member) => cartOf(member).map(({ line: { cart_id, sku_id, num }, ware }) =>
  ({ cart_id, goods_id: ware.goods.goods_id, sku_id, num, discount_price: moneyText(priceFor(ware, member)) })))

shop.forMember('/api/cart/goodsnum', (form, member) => countOf(member, form.number('goods_id')))

shop.forMember('/api/cart/add', (form, member) => {
  const ware = wareById(form.number('sku_id')) ?? refuse('商品不存在')
  const { goods: { goods_id, goods_class }, sku: { sku_id } } = ware
  if (goods_class !== 1) refuse('该商品不能加入购物车，请直接购买')
  const num = form.number('num')
  const same = cartOf(member).find(({ line }) => line.sku_id === sku_id)
  mustBeAvailable(ware, num, member, { ofSku: same?.line.num ?? 0, ofGoods: countOf(member, goods_id) })
  return putIntoCart(member, sku_id, num, form.text('form_data'))
})
