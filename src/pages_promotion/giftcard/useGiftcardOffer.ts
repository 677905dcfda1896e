import { computed, reactive, ref, watch } from 'vue'
import { useCheckoutOpening } from '@/common/goods/useCheckoutOpening'
import { redirectTo } from '@/common/page/navigation'
import { readLink } from '@/common/page/scene'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { ask } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useRecord } from '@/common/useRecord'
import { onShow, usePage } from '@/shell/page'
import { setStorage } from '@/shell/phone/storage'
import type { CardMedia } from '@/types/giftcard'

/** A gift card that can be bought, with a face of the buyer's choice. */
export function useGiftcardOffer() {
  const page = usePage()
  const link = readLink(page.query)
  const giftcard_id = link.id('id')
  const referrer = link.id('source_member')
  if (referrer) setStorage('source_member', referrer)

  const jump = useDelayedJump()
  const record = useRecord(() => ask('/giftcard/api/giftcard/detail', { giftcard_id }), ({ message }) => {
    showToast({ title: message, mask: true, duration: 2000 })
    return jump(() => redirectTo('/pages_promotion/giftcard/not_exist', {}, 'redirectTo'), 1500)
  })
  onShow(() => void record.load())
  watch(() => record.data?.card_name, name => {
    if (name) page.title = name
  })

  const chosen = ref(0)
  /** The chosen face, or the first one before any choice; undefined for a card without faces. */
  const image = computed(() => {
    const faces = record.data?.media_list ?? []
    return faces.find(({ media_id }) => media_id === chosen.value) ?? faces[0]
  })

  const { openCheckout } = useCheckoutOpening()
  return reactive({
    record, image,
    choose: ({ media_id }: CardMedia) => void (chosen.value = media_id),
    buy: () => openCheckout('giftcard', { ...image.value, num: 1, giftcard_id }),
  })
}
