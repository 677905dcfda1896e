import { computed, reactive, ref, watch } from 'vue'
import { allowanceOf } from '@/common/giftcard/allowance'
import { leaveForAddress } from '@/common/page/navigation'
import { readLink } from '@/common/page/scene'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { listOf, recordOf } from '@/common/values/json'
import { usePage } from '@/shell/page'
import { getStorage, setStorage } from '@/shell/phone/storage'
import type { MemberGiftcard } from '@/types/giftcard'
import { openRedemption, type Redeemed } from './redemption'
import { useOwnCard } from './useOwnCard'

type CardGoods = MemberGiftcard['card_goods_list'][number]

/** The goods for a gift card. Where the holder picks them, they pick exactly as many pieces as the card allows. */
export function useGoodsChoice() {
  const member_card_id = readLink(usePage().query).id('member_card_id')
  const record = useOwnCard('/pages_promotion/giftcard/not_exist')
  const { busy, once } = useBusy()
  const jump = useDelayedJump()

  /** Pieces by SKU. An earlier choice for this card is read from the storage, where it was left for the checkout. */
  const chosen = ref<Record<number, number>>({})
  const earlier = recordOf(getStorage('giftcarduse'))
  if (Number(earlier.member_card_id) === member_card_id) {
    for (const { sku_id, num } of listOf<{ sku_id: number, num: number }>(earlier.goods_sku_list)) chosen.value[sku_id] = num
  }

  // Opens the card's own page if there is nothing to choose: the goods have been ordered, or the card holds money.
  watch(() => record.data, card => {
    if (!card) return
    const ordered = !allowanceOf(card).use && Object.keys(chosen.value).length > 0
    if (!ordered && card.card_right_type === 'goods') return
    void jump(() => leaveForAddress(`/pages_promotion/giftcard/card_info?member_card_id=${member_card_id}`))
  })

  const countOf = ({ sku_id, total_num }: CardGoods) => chosen.value[sku_id] ?? total_num
  const lines = computed(() =>
    (record.data?.card_goods_list ?? []).map(goods => ({ sku_id: goods.sku_id, num: countOf(goods) })).filter(({ num }) => num > 0))
  const wanted = computed(() => Number(record.data?.card_right_goods_count))
  const left = computed(() => wanted.value - lines.value.reduce((sum, { num }) => sum + num, 0))

  function add(goods: CardGoods, pieces: 1 | -1): void {
    chosen.value[goods.sku_id] = countOf(goods) + pieces
    setStorage('giftcarduse', redeemed())
  }

  function redeemed(): Redeemed {
    return { member_card_id, ...record.data!.card_right_goods_type === 'all' && { goods_sku_list: JSON.stringify(lines.value) } }
  }

  function confirm(): void {
    if (record.data!.card_right_goods_type === 'all' && left.value) {
      return showToast({ title: lines.value.length ? `请选择${wanted.value}件商品` : '请选择商品' })
    }
    void once(() => jump(() => openRedemption(redeemed())))
  }

  return reactive({ record, busy, countOf, left, add, confirm })
}
