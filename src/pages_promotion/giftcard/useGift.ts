/** A gift card that a friend offers. Anyone who has its number may take it, but only once. */
import { computed, reactive, ref } from 'vue'
import { useLoginOffer } from '@/common/login/useLoginGate'
import { openLogin } from '@/common/login/session'
import { useOutcome } from '@/common/order/outcome'
import { leaveFor } from '@/common/page/navigation'
import { readLink, useReferral } from '@/common/page/scene'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { ask } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { useRecord } from '@/common/useRecord'
import { onShow, usePage } from '@/shell/page'
import { store } from '@/store/state'

export function useGift() {
  const no = readLink(usePage().query).text('no')
  useReferral()
  useLoginOffer()

  /** True once the card is this member's. */
  const own = ref(false)
  /** True once the member has unwrapped the card on this page, even before the shop's answer. */
  const unwrapped = ref(false)
  const askForCard = () => ask('/giftcard/api/transfer/transfer', { no }, 'quiet')

  const jump = useDelayedJump()
  const gift = useRecord(
    async () => {
      const reply = await ask('/giftcard/api/transfer/blessingdetail', { no })
      // This member may have taken the card and lost the answer. Then the shop accepts the request again.
      if (reply.data?.is_transfer && !reply.data.is_self && store.token) own.value ||= (await askForCard()).outcome === 'accepted'
      return reply
    },
    ({ message }) => {
      showToast({ title: message, mask: true, duration: 2000 })
      return jump(() => leaveFor('/pages_promotion/giftcard/member'), 1500)
    },
  )
  onShow(() => void gift.load())

  const { busy, once } = useBusy()
  const outcomeOf = useOutcome()
  const take = () => once(async () => {
    if (!store.token) return openLogin()
    unwrapped.value = true
    const { done, message } = await outcomeOf(askForCard(), async () => {
      await gift.load()
      return gift.failed ? undefined : own.value
    })
    if (done) return void (own.value = true)
    showToast({ title: message, mask: true, duration: 2000 })
    if (done === false) await gift.load()
  })

  const celebrated = computed(() => own.value && unwrapped.value)
  /** True once the member has closed the celebration. It stays closed even if the next page fails to open. */
  const over = ref(false)
  function toWallet(): void {
    over.value = true
    leaveFor('/pages_promotion/giftcard/list')
  }

  return reactive({ gift, own, celebrated, over, busy, take, toWallet })
}
