import type { MoneyText } from './member'

/** One line of "/api/cart/lists". */
export interface CartLine {
  cart_id: number
  goods_id: number
  sku_id: number
  num: number
  discount_price: MoneyText
}

export interface CartEndpoints {
  '/api/cart/lists': { answer: CartLine[] }
  /** How many of a goods the member has in his cart. */
  '/api/cart/goodsnum': { asked: { goods_id: number }, answer: number }
  /** Adds `num` to the member's cart and answers the line's id. `form_data` is the goods' filled form as JSON text. */
  '/api/cart/add': { asked: { cart_id?: 0, sku_id: number, num: number, form_data?: string }, answer: number }
}
