import { reactive } from 'vue'
import { useOutcome } from '@/common/order/outcome'
import { redirectTo } from '@/common/page/navigation'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { ask } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { showModal } from '@/shell/screen/overlays'
import { openRedemption } from './redemption'
import { useOwnCard } from './useOwnCard'

/** One of the member's gift cards, and the ways to use it. `credited` is called when its money is on the member's balance. */
export function useCardUse(credited: () => void) {
  const record = useOwnCard('/pages_promotion/giftcard/not_exist')
  const { once } = useBusy()
  const { busy: crediting, once: creditOnce } = useBusy()
  const jump = useDelayedJump()
  const outcomeOf = useOutcome()

  const use = () => once(async () => {
    const { member_card_id, card_right_type, card_right_goods_type } = record.data!
    if (card_right_type === 'balance') return askToCredit()
    if (card_right_goods_type === 'item') return jump(() => openRedemption({ member_card_id }))
    return jump(() => redirectTo('/pages_promotion/giftcard/use_select', { member_card_id }))
  })

  async function askToCredit(): Promise<void> {
    const { confirm } = await showModal({ title: '提示', content: '您确定要使用该储值卡吗？' })
    if (confirm) await creditOnce(credit)
  }

  async function credit(): Promise<void> {
    const { member_card_id } = record.data!
    const { done, message } = await outcomeOf(
      ask('/giftcard/api/carduse/balanceuse', { member_card_id }, 'quiet'),
      async () => {
        const { data: card } = await ask('/giftcard/api/membercard/detail', { member_card_id }, 'twice')
        return card && card.status === 'used'
      },
    )
    await record.load()
    if (done) credited()
    else showToast({ title: message })
  }

  /** Leads to the order or the money that a used card has become. */
  const follow = () => once(async () => {
    const { card_right_type, use_order_id } = record.data!
    const { confirm } = await showModal({ title: '提示', content: '礼品卡已使用，是否前往查看？' })
    if (!confirm) return
    await jump(() => card_right_type === 'goods'
      ? redirectTo('/pages_tool/order/detail', { order_id: use_order_id })
      : redirectTo('/pages_tool/member/balance_detail'))
  })

  return reactive({
    record, crediting, use, follow,
    give: () => once(() => jump(() => redirectTo('/pages_promotion/giftcard/give', { member_card_id: record.data!.member_card_id }))),
  })
}
