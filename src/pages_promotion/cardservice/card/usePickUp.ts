/** A pick-up: the goods of a service card that the member wants sent. */
import { computed, reactive, ref, watch } from 'vue'
import { useCheckoutOpening } from '@/common/goods/useCheckoutOpening'
import { invalidityOf, isSent, usesLeft } from '@/common/serviceCard/uses'
import type { ServiceCardItem } from '@/types/serviceCard'
import { useServiceCard } from './useServiceCard'

export function usePickUp() {
  const card = useServiceCard()

  const chosen = ref<Record<number, number>>({})
  // After a pick-up the next choice begins at zero.
  watch(() => card.data?.total_use_num, () => (chosen.value = {}))

  const lines = computed(() => {
    const { data } = card
    if (!data) return []
    const lines = data.card_item.filter(isSent).map(item => {
      const max = invalidityOf(data) ? 0 : Math.min(usesLeft(data, item), item.stock)
      return { item, max, num: Math.min(chosen.value[item.item_id] ?? 0, max) }
    })
    if (data.card_type !== 'commoncard') return lines
    const free = data.total_num - data.total_use_num - lines.reduce((sum, { num }) => sum + num, 0)
    return lines.map(line => ({ ...line, max: Math.min(line.max, line.num + free) }))
  })
  const wanted = computed(() => lines.value.filter(({ num }) => num > 0))

  const { busy, openCheckout } = useCheckoutOpening()
  return reactive({
    card, lines, busy,
    mayOrder: computed(() => wanted.value.length > 0),
    choose: ({ item_id }: ServiceCardItem, num: number) => void (chosen.value[item_id] = num),
    order: () => openCheckout('cardservice', {
      member_card_id: card.data!.card_id, member_card_item: JSON.stringify(wanted.value.map(({ item, num }) => ({ item_id: item.item_id, num }))),
    }),
  })
}
