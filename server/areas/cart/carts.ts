/** The members' carts. */
import { newId } from '../../desk/clock'
import { remember } from '../../desk/memory'
import { wareById } from '../goods/catalogue'
import { ownOf, type Account } from '../member/members'

interface Line {
  cart_id: number
  member_id: number
  sku_id: number
  num: number
  /** The goods' form as its buyer has filled it in, as JSON text. */
  form_data: string
}

const carts = remember(() => ({
  lines: [[1011, 1], [1412, 2], [1041, 1]].map(([sku_id, num], index): Line =>
    ({ cart_id: index + 1, member_id: 1001, sku_id: sku_id!, num: num!, form_data: '' })),
}))

export const cartOf = (member: Account) => ownOf(member, carts.lines).flatMap(line => {
  const ware = wareById(line.sku_id)
  return ware ? { line, ware } : []
})

/** Puts pieces into a cart. If the SKU is there already, its line grows. */
export function putIntoCart({ member_id }: Account, sku_id: number, num: number, form_data: string): number {
  const same = carts.lines.find(line => line.member_id === member_id && line.sku_id === sku_id)
  if (!same) {
    const line = { cart_id: newId(), member_id, sku_id, num, form_data }
    carts.lines.push(line)
    return line.cart_id
  }
  same.num += num
  same.form_data = form_data || same.form_data
  return same.cart_id
}

export function takeFromCart(ids: readonly number[]) {
  carts.lines = carts.lines.filter(({ cart_id }) => !ids.includes(cart_id))
}

export function setLine(id: number, num: number) {
  carts.lines.find(({ cart_id }) => cart_id === id)!.num = num
}

/** Changes a line to another SKU. If the cart has a line with that SKU already, the two become one. */
export function moveLine(id: number, sku_id: number, num: number) {
  const line = carts.lines.find(({ cart_id }) => cart_id === id)!
  const same = carts.lines.find(other => other !== line && other.member_id === line.member_id && other.sku_id === sku_id)
  if (same) {
    same.num += num
    takeFromCart([id])
  } else Object.assign(line, { sku_id, num })
}
