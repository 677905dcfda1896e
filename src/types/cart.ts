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
}
