/** A gift card that a friend offers: who has its number may take it, once. */
import { reactive, ref } from 'vue'
import { useLoginOffer } from '@/common/login/useLoginGate'
import { openLogin } from '@/common/login/session'
import { useOutcome } from '@/common/order/outcome'
import { leaveFor } from '@/common/page/navigation'
import { readLink, useReferral } from '@/common/page/scene'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { sendRequest } from '@/common/request'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { useRecord } from '@/common/useRecord'
import { onShow, usePage } from '@/shell/page'
import { store } from '@/store/state'

export function useGift() {
  const no = readLink(usePage().query).text('no')
  useReferral()
  useLoginOffer()

  /** It is the visitor's own now. */
  const taken = ref(false)
  const askForIt = () => sendRequest({ url: '/giftcard/api/transfer/transfer', data: { no }, async: false, quiet: true })

  const jump = useDelayedJump()
  const gift = useRecord(
    async () => {
      const reply = await sendRequest({ url: '/giftcard/api/transfer/blessingdetail', data: { no }, async: false })
      // Who has taken it himself is told so again; he may never have heard of it.
      if (reply.code >= 0 && reply.data?.is_transfer && !reply.data.is_self && store.token) taken.value ||= (await askForIt()).code >= 0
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
    const { done, message } = await outcomeOf(askForIt(), async () => {
      await gift.load()
      return gift.failed ? undefined : taken.value
    })
    if (done) return void (taken.value = true)
    showToast({ title: message, mask: true, duration: 2000 })
    if (done === false) await gift.load()
  })

  return reactive({ gift, taken, busy, take, toWallet: () => leaveFor('/pages_promotion/giftcard/list') })
}
