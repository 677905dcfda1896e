/** Lines of the cart, changed at the shop and in the store together. What the shop refuses changes neither, and the member is told. */
import { cartCalculate, getCartNumber } from '@/store/cart'
import { setCartChange, store, type CartSummaryLine } from '@/store/state'
import type { FormField } from '@/types/form'
import { cardPrice } from '../goods/price'
import { sendRequest } from '../request'
import { showToast } from '../toast'
import { fromCents } from '../values/cents'

type Place = Pick<CartSummaryLine, 'goods_id' | 'sku_id'>
type Line = Place & Pick<CartSummaryLine, 'cart_id'>
type Goods = Place & Parameters<typeof cardPrice>[0]

export const lineOf = ({ goods_id, sku_id }: Place): CartSummaryLine | undefined => store.cartList[`goods_${goods_id}`]?.[`sku_${sku_id}`]

function keep(line: CartSummaryLine): CartSummaryLine {
  const goods = store.cartList[`goods_${line.goods_id}`] ??= { num: 0, total_money: 0 }
  goods[`sku_${line.sku_id}`] = line
  cartCalculate()
  return line
}

/** Without an answer only the shop knows what is in the cart now. */
const lookUp = (failure: unknown): never => {
  getCartNumber()
  throw failure
}

/** Puts so many more into the cart; gives the line that they are in. */
export async function addLine(goods: Goods, num: number, form?: FormField[]): Promise<CartSummaryLine | undefined> {
  const { goods_id, sku_id } = goods
  const { code, data, message } = await sendRequest({
    url: '/api/cart/add', data: { sku_id, num, form_data: form ? JSON.stringify(form) : '' }, async: false,
  }).catch(lookUp)
  if (code < 0 || !(Number(data) > 0)) return void showToast({ title: message })
  setCartChange()
  return keep({
    cart_id: Number(data), goods_id, sku_id, num: Number(lineOf(goods)?.num ?? 0) + num, discount_price: fromCents(cardPrice(goods).cents),
  })
}

/** Promises whether the line holds so many now. */
export async function setLine(line: Line, num: number): Promise<boolean> {
  const { code, message } = await sendRequest({ url: '/api/cart/edit', data: { cart_id: line.cart_id, num }, async: false }).catch(lookUp)
  if (code < 0) showToast({ title: message })
  else if (lineOf(line)) keep({ ...lineOf(line)!, num })
  return code >= 0
}

/** Promises whether they have gone. */
export async function removeLines(lines: Line[]): Promise<boolean> {
  const { code, message } = await sendRequest({
    url: '/api/cart/delete', data: { cart_id: lines.map(({ cart_id }) => cart_id).join() }, async: false,
  }).catch(lookUp)
  if (code < 0) {
    showToast({ title: message })
    return false
  }
  for (const { goods_id, sku_id } of lines) {
    const goods = store.cartList[`goods_${goods_id}`]
    if (goods) Reflect.deleteProperty(goods, `sku_${sku_id}`)
    if (goods && !Object.keys(goods).some(key => key.startsWith('sku_'))) Reflect.deleteProperty(store.cartList, `goods_${goods_id}`)
  }
  cartCalculate()
  return true
}
