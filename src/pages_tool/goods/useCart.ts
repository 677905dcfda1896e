/** The cart as its page keeps it: what is chosen, how many of each, and what that comes to. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { removeLines, setLine } from '@/common/cart/cartLines'
import { useCouponReceive } from '@/common/coupon/useCouponReceive'
import { isOnSale, readGoods, type GoodsSkuDetail } from '@/common/goods/record'
import { useCheckoutOpening } from '@/common/goods/useCheckoutOpening'
import { ask, asList, readAs, type Reply, tellWhy } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { useRecord } from '@/common/useRecord'
import { useServerTime } from '@/common/useServerTime'
import { showModal } from '@/shell/screen/overlays'
import { onHide, onShow } from '@/shell/page'
import { getCartNumber } from '@/store/cart'
import { store } from '@/store/state'
import type { CartGoodsLine } from '@/types/cart'
import { useCartSum } from './useCartSum'

export interface CartLine {
  cart_id: number
  goods_id: number
  sku_id: number
  /** What the shop has written down. */
  num: number
  /** What the member wants by now. */
  wanted: number
  checked: boolean
  goods: GoodsSkuDetail
  site: string
}

/** How many a line can hold. What has sold out stays in the cart as one. */
export const mostOf = ({ is_limit, max_buy = 0, stock }: GoodsSkuDetail) =>
  Math.max(1, is_limit === 1 && max_buy > 0 ? Math.min(max_buy, stock) : stock)

/** So long the page waits for what the shop gives off, in ms. */
const PATIENCE = 1000

const isValid = ({ goods }: CartLine) => isOnSale(goods) && !(Number(goods.min_buy) > Math.max(0, goods.stock))

const readLine = (line: CartGoodsLine): CartLine => {
  const { cart_id, goods_id, sku_id, num, site_name } = line
  return { cart_id, goods_id, sku_id, num: Number(num), wanted: Number(num), checked: true, goods: readGoods(line as never), site: site_name }
}

/** What the line shows is what counts, also at the shop: there may be less left than the member once put in. */
async function fit(line: CartLine): Promise<void> {
  const num = Math.min(line.num, mostOf(line.goods))
  // Of what has sold out the shop accepts no number.
  if (num < line.num && line.goods.stock > 0) await setLine(line, num, 'quiet')
  line.num = line.wanted = num
}

export function useCart() {
  const cartData = ref<CartLine[]>([])
  const invalidGoods = shallowRef<CartLine[]>([])

  /** One change of a line after the other; of several that were wanted meanwhile the last one is sent. */
  const saving = new Map<number, Promise<boolean>>()
  let changes = 0

  /** A list that was asked for before a quantity changed would bring the old one back. */
  async function currentLines(): Promise<Reply<CartLine[]>> {
    await Promise.all(saving.values())
    const before = changes
    const reply = await ask('/api/cart/goodslists').then(asList).then(readAs(lines => lines.map(readLine)))
    if (before === changes) await Promise.all((reply.data ?? []).filter(isValid).map(fit))
    return before === changes ? reply : currentLines()
  }
  const record = useRecord<CartLine[]>(currentLines, () => {})
  /** What is given off stands above the lines and in them: they come together, or all would move under the finger. */
  const ready = ref(false)
  async function getCartData(): Promise<void> {
    if (store.token) return record.load()
    record.drop()
    record.data = undefined
    ready.value = false
  }
  // The next member who logs in here has a cart of his own.
  watch(() => store.token === '', loggedOut => loggedOut && void getCartData())
  watch(() => record.data, lines => {
    const left = new Set(cartData.value.filter(({ checked }) => !checked).map(({ cart_id }) => cart_id))
    const all = (lines ?? []).map(line => ({ ...line, checked: !left.has(line.cart_id) }))
    cartData.value = all.filter(isValid)
    invalidGoods.value = all.filter(line => !isValid(line))
    if (lines && !ready.value) void Promise.race([counted(), new Promise(resolve => setTimeout(resolve, PATIENCE))]).then(() => (ready.value = true))
  })
  async function refresh(): Promise<void> {
    if (store.token) getCartNumber()
    await getCartData()
  }
  /** Whoever comes back finds everything chosen. */
  function choose(checked: boolean): void {
    for (const line of cartData.value) line.checked = checked
  }
  let away = true
  onHide(() => (away = true))
  onShow(() => {
    if (away) choose(true)
    away = false
    void refresh()
  })

  // A discount may end while the member looks at it.
  const ends = computed(() => cartData.value.filter(({ goods }) => Number(goods.promotion_type) === 1).map(({ goods }) => Number(goods.end_time)))
  const time = useServerTime(now => ends.value.filter(end => end > now).sort((one, other) => one - other)[0])
  watch(() => ends.value.filter(end => end <= time.value).length, (ended, before) => ended > before && void getCartData())

  const selected = computed(() => cartData.value.filter(({ checked }) => checked))
  const checkAll = computed(() => selected.value.length === cartData.value.length)
  const { calculate, counted, ...sum } = useCartSum(selected)
  const { totalCount, coupon } = sum

  function cartNumChange(line: CartLine, num: number | string): void {
    // What is still being typed is no number yet.
    if (typeof num !== 'number' || Number.isNaN(num)) return
    line.wanted = num
    if (num !== line.num) changes++
    if (!saving.has(line.cart_id)) saving.set(line.cart_id, save(line).finally(() => saving.delete(line.cart_id)))
  }
  /** Promises whether the line holds what the member wants. */
  async function save(line: CartLine): Promise<boolean> {
    while (line.wanted !== line.num) {
      const num = line.wanted
      if (await setLine(line, num)) line.num = num
      else if (line.wanted === num) {
        line.wanted = line.num
        // Only the shop knows how many there are now.
        void refresh()
        return false
      }
    }
    return true
  }

  const { busy, once } = useBusy()
  /** Lines go, or become others. */
  const change = (work: () => Promise<unknown>) => once(async () => {
    await work()
    changes++
  })

  async function deleteCart(lines: CartLine[]): Promise<void> {
    if (!lines.length) return showToast({ title: '请选择要删除的商品' })
    const content = lines.length > 1 ? '确定要删除这些商品吗？' : '确定要删除该商品吗？'
    if (!(await showModal({ title: '提示', content })).confirm) return
    await change(async () => {
      if (await removeLines(lines)) cartData.value = cartData.value.filter(line => !lines.some(({ cart_id }) => cart_id === line.cart_id))
      else void refresh()
    })
  }

  async function clearInvalidGoods(): Promise<void> {
    if (!(await showModal({ title: '提示', content: '确定要清空这些商品吗？' })).confirm) return
    await change(async () => {
      if (await removeLines(invalidGoods.value)) invalidGoods.value = []
      else void refresh()
    })
  }

  const editSku = ({ cart_id }: CartLine, sku_id: number, num: number) => change(async () => {
    const reply = await ask('/api/cart/editcartsku', { cart_id, sku_id, num })
    if (reply.outcome !== 'accepted') tellWhy(reply)
    await refresh()
  })

  const { receive } = useCouponReceive()
  async function receiveCoupon(): Promise<void> {
    if (!coupon.value) return
    const receipt = await receive(coupon.value.coupon_type_id)
    if (receipt && !receipt.held) showToast({ title: receipt.message })
    // Where the answer got lost, the shop may have given him one.
    else await calculate()
  }

  const { openCheckout } = useCheckoutOpening()
  const settlement = () => once(async () => {
    const saved = await Promise.all(saving.values())
    // He has yet to see how many it will be.
    if (saved.includes(false) || !totalCount.value) return
    // Which coupon there is for a choice that has just changed, the shop is about to say.
    await counted()
    if (coupon.value?.receive_type === 'wait') {
      // The checkout counts only what the member holds.
      await receive(coupon.value.coupon_type_id)
      // Once he holds it there is none to take the next time.
      void calculate()
    }
    await openCheckout('buy_now', { cart_ids: selected.value.map(({ cart_id }) => cart_id).join() })
  })

  return reactive({
    ...sum, record, ready, cartData, invalidGoods, selected, checkAll, busy,
    getCartData, refresh, cartNumChange, deleteCart, clearInvalidGoods, editSku, receiveCoupon, settlement,
    singleElection: (line: CartLine) => void (line.checked = !line.checked),
    allElection: () => choose(!checkAll.value),
  })
}

export type Cart = ReturnType<typeof useCart>
