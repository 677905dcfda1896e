import { ref } from 'vue'
import { addLine } from '@/common/cart/cartLines'
import type { GoodsSkuDetail } from '@/common/goods/record'
import { ask } from '@/common/ask'
import { showToast } from '@/common/toast'
import { store, type CartSummaryLine } from '@/store/state'
import type { FormField } from '@/types/form'

/** Puts one goods into the cart, and knows how much of it lies there. */
export function useCartAddition() {
  /** How many the cart holds, in all its SKUs. */
  const cartNum = ref(0)
  let newest = 0

  async function count(goods_id: number) {
    const request = ++newest
    cartNum.value = 0
    if (!store.token) return
    const { data: held } = await ask('/api/cart/goodsnum', { goods_id }, 'twice')
    if (request === newest) cartNum.value = Number(held) || 0
  }

  /** Promises the cart's line for the goods; undefined if the shop refuses, which the member is told. */
  async function add(goods: GoodsSkuDetail, num: number, form?: FormField[]): Promise<CartSummaryLine | undefined> {
    const line = await addLine(goods, num, form)
    if (!line) return
    showToast({ title: '加入购物车成功' })
    newest++
    cartNum.value += num
    return line
  }

  return { cartNum, count, add }
}
