import { useLoginGate } from '@/common/login/useLoginGate'
import { leaveForAddress } from '@/common/page/navigation'
import { readLink } from '@/common/page/scene'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { ask, asList } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useRecord } from '@/common/useRecord'
import { onShow, usePage } from '@/shell/page'

const CARDS = '/pages_promotion/cardservice/card/my_card'

/** The service card that the page's query names. */
function useNamedCard() {
  const card_id = readLink(usePage().query).id('card_id')
  const jump = useDelayedJump()

  function leave(reason: string, address: string, wait: number) {
    showToast({ title: reason })
    return jump(() => leaveForAddress(address), wait)
  }
  /** Loads each time the page is shown. If the query names no card, the list of the member's cards opens instead. */
  function loadWith(load: () => Promise<void>) {
    if (card_id) useLoginGate(() => void load())
    else onShow(() => void leave('缺少card_id参数', CARDS, 800))
  }
  return { card_id, leave, loadWith }
}

/** One of the member's cards. If the shop doesn't have it, the list of the member's cards opens instead. */
export function useServiceCard() {
  const { card_id, leave, loadWith } = useNamedCard()
  const card = useRecord(
    () => ask('/cardservice/api/membercard/detail', { card_id }), () => leave('未获取到卡信息！', CARDS, 1500),
  )
  loadWith(card.load)
  return card
}

/** The uses of a service card so far. */
export function useCardRecords() {
  const { card_id, leave, loadWith } = useNamedCard()
  const records = useRecord(
    () => ask('/cardservice/api/membercard/records', { card_id }).then(asList),
    ({ message }) => leave(message, `/pages_promotion/cardservice/card/my_detail?card_id=${card_id}`, 800),
  )
  loadWith(records.load)
  return records
}
