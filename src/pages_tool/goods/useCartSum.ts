/** What the chosen lines of the cart come to. What is given off on them, only the shop can say. */
import { computed, nextTick, reactive, ref, shallowRef, watch, type Ref } from 'vue'
import { ask } from '@/common/ask'
import { cardPrice } from '@/common/goods/price'
import type { GoodsSkuDetail } from '@/common/goods/record'
import { fromCents, toCents } from '@/common/values/cents'
import { listOf } from '@/common/values/json'
import { useInSight } from '@/shell/page'
import type { CartCalculation } from '@/types/cart'

interface Reduction {
  limit: number | string
  discount_money?: string
}

const FIRST_WAIT = 2000
const LONGEST_WAIT = 60_000

/** `selected` is another list after each load and each choice. */
export function useCartSum(selected: Readonly<Ref<{ sku_id: number, num: number, goods: GoodsSkuDetail }[]>>) {
  const totalCount = computed(() => selected.value.reduce((sum, { num }) => sum + num, 0))
  const totalPrice = computed(() => selected.value.reduce((sum, { goods, num }) => sum + cardPrice(goods).cents * num, 0))

  /** What the shop gives off, with the choice that it is for. */
  const calculated = shallowRef<{ of: string, data: CartCalculation }>()
  const choice = computed(() => JSON.stringify(selected.value.map(({ sku_id, num }) => ({ sku_id, num }))))
  const discount = computed(() => calculated.value?.of === choice.value ? calculated.value.data : undefined)
  const calculating = ref(false)
  /** How often in a row nothing has come of it. */
  const failures = ref(0)
  /** The last one stays while the shop calculates, or the lines would jump away under the finger. */
  const coupon = computed(() => (calculating.value ? calculated.value?.data : discount.value)?.coupon_info)
  const manjian = reactive(new Map<number, Reduction[]>())

  let newest = 0
  let calculation = Promise.resolve()
  /** One that is overtaken ends with the newest. */
  const calculate = () => calculation = follow()
  async function follow(): Promise<void> {
    const mine = ++newest
    const of = choice.value
    if (!selected.value.length) failures.value = 0
    // While the discounts aren't known the page says so, until they are.
    calculating.value = selected.value.length > 0 && !failures.value
    if (!selected.value.length) return
    const { outcome, data } = await ask('/api/cartcalculate/calculate', { sku_ids: of }, 'twice')
    if (mine !== newest) return calculation
    calculating.value = false
    failures.value = outcome === 'accepted' ? 0 : failures.value + 1
    calculated.value = data && (toCents(data.coupon_money) || toCents(data.promotion_money)) ? { of, data } : undefined
    for (const { sku_id, promotion } of calculated.value?.data.goods_list ?? []) {
      if (promotion?.manjian) manjian.set(sku_id, listOf<Reduction>(promotion.manjian.rule_json).filter(({ discount_money }) => discount_money))
    }
  }
  watch([selected, choice], () => void calculate())

  const inSight = useInSight()
  watch([failures, inSight], ([times, seen], _, onCleanup) => {
    if (!times || !seen) return
    const timer = setTimeout(() => void calculate(), Math.min(FIRST_WAIT * 2 ** (times - 1), LONGEST_WAIT))
    onCleanup(() => clearTimeout(timer))
  })

  return {
    totalCount, discount, coupon, calculating, manjian, calculate,
    /** What is to be paid, in yuan. */
    due: computed(() => discount.value?.order_money ?? fromCents(totalPrice.value)),
    /** The shop hasn't said what it gives off: `due` is what the goods cost without it. */
    uncounted: computed(() => failures.value > 0),
    /** The shop has said what there is to say of the present choice, also of one that has just changed. */
    async counted(): Promise<void> {
      await nextTick()
      await calculation
    },
  }
}
