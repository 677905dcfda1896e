import type { Answer, Path } from '@/types/endpoints'
import { tellWhy, type Reply } from '../ask'
import { useLoginGate } from '../login/useLoginGate'
import { leaveFor } from '../page/navigation'
import type { Route } from '../page/pageTable'
import { useDelayedJump } from '../page/useDelayedJump'
import { showToast } from '../toast'
import { useRecord } from '../useRecord'
import { useLateChanges } from './outcome'

/**
 * Loads the record of one of the member's orders each time its page is shown. If the order is gone or isn't the member's, the page
 * shows `refusal`, or else the shop's reason, and goes back to `list`.
 */
export function useOrderRecord<P extends Path>(
  request: () => Promise<Reply<Answer<P> | null>>, refusal: string | undefined,
  { wait = 1000, route, list = '/pages_tool/order/list' }: { wait?: number, route?: () => string, list?: Route } = {},
) {
  const jump = useDelayedJump()
  const record = useRecord(request, reply => {
    if (refusal) showToast({ title: refusal })
    else tellWhy(reply)
    return jump(() => leaveFor(list), wait)
  })
  useLoginGate(() => void record.load(), { route })
  useLateChanges(record.load)
  return record
}
