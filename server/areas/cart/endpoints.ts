import { wareById } from '../goods/catalogue'
import { priceFor } from '../goods/prices'
import { mustBeAvailable } from '../goods/selling'
import type { Account } from '../member/members'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { site } from '../site/site'
import { recordOf } from '../goods/record'
import { cartOf, moveLine, putIntoCart, setLine, takeFromCart } from './carts'
import type { Form } from '../../desk/form'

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

shop.forMember('/api/cart/goodslists', (_, member) => cartOf(member).map(({ line: { cart_id, num }, ware }) =>
  ({ ...recordOf(ware, member), cart_id, num, site_id: 1, site_name: site.site_name })))

const lineOf = (form: Form<{ cart_id: number | string }>, member: Account) =>
  cartOf(member).find(({ line }) => line.cart_id === form.number('cart_id')) ?? refuse('购物车中没有该商品')

shop.forMember('/api/cart/edit', (form, member) => {
  const { line, ware } = lineOf(form, member)
  const num = form.number('num')
  mustBeAvailable(ware, num, member, { ofSku: 0, ofGoods: countOf(member, ware.goods.goods_id) - line.num })
  setLine(line.cart_id, num)
})

shop.forMember('/api/cart/delete', (form, member) => {
  const ids = form.text('cart_id').split(',').map(Number)
  takeFromCart(cartOf(member).map(({ line }) => line.cart_id).filter(id => ids.includes(id)))
})

shop.forMember('/api/cart/editcartsku', (form, member) => {
  const { line } = lineOf(form, member)
  const ware = wareById(form.number('sku_id')) ?? refuse('商品不存在')
  const num = form.number('num')
  const other = cartOf(member).find(({ line: { sku_id, cart_id } }) => sku_id === ware.sku.sku_id && cart_id !== line.cart_id)
  mustBeAvailable(ware, num, member, { ofSku: other?.line.num ?? 0, ofGoods: countOf(member, ware.goods.goods_id) - line.num })
  moveLine(line.cart_id, ware.sku.sku_id, num)
})
