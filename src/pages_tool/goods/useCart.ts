/** The cart as its page keeps it: what is chosen, how many of each, and what that comes to. */
import { computed, nextTick, reactive, ref, shallowRef, watch } from 'vue'
import { removeLines, setLine } from '@/common/cart/cartLines'
import { useCouponReceive } from '@/common/coupon/useCouponReceive'
import { cardPrice } from '@/common/goods/price'
import { isOnSale, readGoods, type GoodsSkuDetail } from '@/common/goods/record'
import { useCheckout } from '@/common/goods/useCheckout'
import { ask, asList, type Reply, tellWhy } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { useRecord } from '@/common/useRecord'
import { fromCents, toCents } from '@/common/values/cents'
import { listOf } from '@/common/values/json'
import { showModal } from '@/shell/screen/overlays'
import { onHide, onShow } from '@/shell/page'
import { getCartNumber } from '@/store/cart'
import { store } from '@/store/state'
import type { CartCalculation, CartGoodsLine } from '@/types/cart'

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

interface Reduction {
  limit: number | string
  discount_money?: string
}

export function useCart() {
  const cartData = ref<CartLine[]>([])
  const invalidGoods = shallowRef<CartLine[]>([])

  /** One change of a line after the other; of several that were wanted meanwhile the last one is sent. */
  const saving = new Map<number, Promise<boolean>>()
  let changes = 0

  /** A list that was asked for before a quantity changed would bring the old one back. */
  async function currentLines(): Promise<Reply<CartGoodsLine[]>> {
    await Promise.all(saving.values())
    const before = changes
    const reply = await ask('/api/cart/goodslists').then(asList)
    return before === changes ? reply : currentLines()
  }
  const record = useRecord<CartGoodsLine[]>(currentLines, () => {})
  async function getCartData(): Promise<void> {
    if (store.token) return record.load()
    record.drop()
    record.data = undefined
  }
  // The next member who logs in here has a cart of his own.
  watch(() => store.token === '', loggedOut => loggedOut && void getCartData())
  watch(() => record.data, lines => {
    const left = new Set(cartData.value.filter(({ checked }) => !checked).map(({ cart_id }) => cart_id))
    const all = (lines ?? []).map(line => {
      const { cart_id, goods_id, sku_id, num, site_name } = line
      return {
        cart_id, goods_id, sku_id, num: Number(num), wanted: Number(num), checked: !left.has(cart_id),
        goods: readGoods(line as never), site: site_name,
      }
    })
    const isValid = ({ goods }: CartLine) => isOnSale(goods) && !(Number(goods.min_buy) > Math.max(0, goods.stock))
    cartData.value = all.filter(isValid)
    invalidGoods.value = all.filter(line => !isValid(line))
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

  const selected = computed(() => cartData.value.filter(({ checked }) => checked))
  const checkAll = computed(() => selected.value.length === cartData.value.length)
  const totalCount = computed(() => selected.value.reduce((sum, { num }) => sum + num, 0))
  const totalPrice = computed(() => selected.value.reduce((sum, { goods, num }) => sum + cardPrice(goods).cents * num, 0))

  /** What the shop gives off, with the choice that it is for. */
  const calculated = shallowRef<{ of: string, data: CartCalculation }>()
  const choice = computed(() => JSON.stringify(selected.value.map(({ sku_id, num }) => ({ sku_id, num }))))
  const discount = computed(() => calculated.value?.of === choice.value ? calculated.value.data : undefined)
  const calculating = ref(false)
  /** The last one stays while the shop calculates, or the lines would jump away under the finger. */
  const coupon = computed(() => (calculating.value ? calculated.value?.data : discount.value)?.coupon_info)
  const manjian = reactive(new Map<number, Reduction[]>())

  let newest = 0
  async function discountCalculate(): Promise<void> {
    const mine = ++newest
    const of = choice.value
    calculating.value = selected.value.length > 0
    if (!calculating.value) return
    const { data } = await ask('/api/cartcalculate/calculate', { sku_ids: of }, 'twice')
    if (mine !== newest) return
    calculating.value = false
    calculated.value = data && (toCents(data.coupon_money) || toCents(data.promotion_money)) ? { of, data } : undefined
    for (const { sku_id, promotion } of calculated.value?.data.goods_list ?? []) {
      if (promotion?.manjian) manjian.set(sku_id, listOf<Reduction>(promotion.manjian.rule_json).filter(({ discount_money }) => discount_money))
    }
  }
  let calculation: Promise<void> | undefined
  watch(choice, () => void (calculation = discountCalculate()))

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
    const receipt = coupon.value && await receive(coupon.value.coupon_type_id)
    if (!receipt) return
    if (receipt.held) await discountCalculate()
    else showToast({ title: receipt.message })
  }

  const { openCheckout } = useCheckout()
  const settlement = () => once(async () => {
    const saved = await Promise.all(saving.values())
    // He has yet to see how many it will be.
    if (saved.includes(false) || !totalCount.value) return
    // Which coupon there is for a choice that has just changed, the shop is about to say.
    await nextTick()
    await calculation
    // The checkout counts only what the member holds.
    if (coupon.value?.receive_type === 'wait') await receive(coupon.value.coupon_type_id)
    await openCheckout('buy_now', { cart_ids: selected.value.map(({ cart_id }) => cart_id).join() })
  })

  return reactive({
    record, cartData, invalidGoods, selected, checkAll, totalCount, discount, coupon, calculating, manjian, busy,
    /** What is to be paid, in yuan. */
    due: computed(() => discount.value?.order_money ?? fromCents(totalPrice.value)),
    getCartData, refresh, cartNumChange, deleteCart, clearInvalidGoods, editSku, receiveCoupon, settlement,
    singleElection: (line: CartLine) => void (line.checked = !line.checked),
    allElection: () => choose(!checkAll.value),
  })
}

export type Cart = ReturnType<typeof useCart>
