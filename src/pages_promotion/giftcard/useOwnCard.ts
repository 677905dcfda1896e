/** The member's gift card that a page shows. */
import { useLoginGate } from '@/common/login/useLoginGate'
import { leaveFor } from '@/common/page/navigation'
import type { Route } from '@/common/page/pageTable'
import { readLink } from '@/common/page/scene'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { ask } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useRecord } from '@/common/useRecord'
import { usePage } from '@/shell/page'

/** Loads the card that the query names. If it isn't the member's, `otherwise` opens. */
export function useOwnCard(otherwise: Route) {
  const member_card_id = readLink(usePage().query).id('member_card_id')
  const jump = useDelayedJump()
  const record = useRecord(
    () => ask('/giftcard/api/membercard/detail', { member_card_id }),
    ({ message }) => {
      showToast({ title: message, mask: true, duration: 2000 })
      return jump(() => leaveFor(otherwise), 1500)
    },
  )
  useLoginGate(() => void record.load())
  return record
}
