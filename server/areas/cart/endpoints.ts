import { wareById } from '../goods/catalogue'
import { priceFor } from '../goods/prices'
import { mustBeAvailable } from '../goods/selling'
import { ownOf, type Account } from '../member/members'
import { newId } from '../../desk/clock'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'

interface Line {
  cart_id: number
  member_id: number
  sku_id: number
  num: number
  /** The goods' form as its buyer has filled it in, as JSON text. */
  form_data: string
}

const carts = remember(() => ({
  lines: [[1011, 1], [1012, 2], [1041, 1]].map(([sku_id, num], index): Line =>
    ({ cart_id: index + 1, member_id: 1001, sku_id: sku_id!, num: num!, form_data: '' })),
}))

const linesOf = (member: Account) => ownOf(member, carts.lines).flatMap(line => {
  const ware = wareById(line.sku_id)
  return ware ? { line, ware } : []
})

const countOf = (member: Account, goodsId: number) => linesOf(member)
  .filter(({ ware }) => ware.goods.goods_id === goodsId)
  .reduce((sum, { line }) => sum + line.num, 0)

shop.forMember('/api/cart/lists', (_, member) => linesOf(member).map(({ line: { cart_id, sku_id, num }, ware }) =>
  ({ cart_id, goods_id: ware.goods.goods_id, sku_id, num, discount_price: moneyText(priceFor(ware, member)) })))

shop.forMember('/api/cart/goodsnum', (form, member) => countOf(member, form.number('goods_id')))

shop.forMember('/api/cart/add', (form, member) => {
  const ware = wareById(form.number('sku_id')) ?? refuse('商品不存在')
  const { goods: { goods_id, goods_class }, sku: { sku_id } } = ware
  if (goods_class !== 1) refuse('该商品不能加入购物车，请直接购买')
  const num = form.number('num')
  const form_data = form.text('form_data')
  const same = ownOf(member, carts.lines).find(line => line.sku_id === sku_id)
  mustBeAvailable(ware, num, member, { ofSku: same?.num ?? 0, ofGoods: countOf(member, goods_id) })
  if (!same) {
    const line = { cart_id: newId(), member_id: member.member_id, sku_id, num, form_data }
    carts.lines.push(line)
    return line.cart_id
  }
  same.num += num
  same.form_data = form_data || same.form_data
  return same.cart_id
})
