/** Activates a gift card that was bought on paper, which makes it the member's own. */
import { reactive, ref } from 'vue'
import { redirectTo } from '@/common/page/navigation'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { ask, tellWhy } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'

export function useActivation() {
  const cardNum = ref('')
  /** The password that is printed on the card. */
  const card = ref('')
  const jump = useDelayedJump()
  const { busy, once } = useBusy()

  /** Activates the card. After a lost answer the member can simply try again: the shop answers with the same card. */
  const exchange = () => once(async () => {
    const reply = await ask('/giftcard/api/activate/activate', { card_no: cardNum.value, card_cdk: card.value })
    if (reply.outcome !== 'accepted') return tellWhy(reply)
    const member_card_id = reply.data
    if (!member_card_id) return showToast({ title: '卡号或密码错误，请重新输入' })
    showToast({ title: '兑换成功' })
    await jump(() => redirectTo('/pages_promotion/giftcard/card_info', { member_card_id }, 'redirectTo'), 1500)
  })

  return reactive({ cardNum, card, busy, exchange })
}
