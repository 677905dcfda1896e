import { ref } from 'vue'
import { cardPrice } from '@/common/goods/price'
import type { GoodsSkuDetail } from '@/common/goods/record'
import { ask, sendRequest } from '@/common/request'
import { showToast } from '@/common/toast'
import { fromCents } from '@/common/values/cents'
import { getCartNumber } from '@/store/cart'
import { store, type CartSummaryLine } from '@/store/state'
import type { FormField } from '@/types/form'

/** Puts one goods into the cart. */
export function useCartAddition() {
  /** How many the cart holds, in all its SKUs. */
  const cartNum = ref(0)
  let newest = 0

  async function count(goods_id: number) {
    const request = ++newest
    cartNum.value = 0
    if (!store.token) return
    const held = await ask('/api/cart/goodsnum', { goods_id }, { quiet: true })
    if (request === newest) cartNum.value = Number(held) || 0
  }

  /** The goods in the cart; nothing when the shop refuses, which the member is told. */
  async function add(goods: GoodsSkuDetail, num: number, form?: FormField[]): Promise<CartSummaryLine | undefined> {
    const { goods_id, sku_id } = goods
    const { code, data, message } = await sendRequest({
      url: '/api/cart/add', data: { sku_id, num, form_data: form ? JSON.stringify(form) : '' }, async: false,
    })
    if (code < 0 || !(Number(data) > 0)) return void showToast({ title: message })
    showToast({ title: '加入购物车成功' })
    newest++
    cartNum.value += num
    getCartNumber()
    return { cart_id: Number(data), goods_id, sku_id, num: cartNum.value, discount_price: fromCents(cardPrice(goods).cents) }
  }

  return { cartNum, count, add }
}
