/** Cancels a reservation in a store. */
import { useBusy } from '@/common/useBusy'
import { useOutcome } from '@/common/order/outcome'
import { ask } from '@/common/ask'
import { showToast } from '@/common/toast'
import { showModal } from '@/shell/screen/overlays'
import type { Reservation } from '@/types/reservation'

export const canCancel = ({ reserve_state }: Reservation) => ['wait_confirm', 'wait_to_store'].includes(reserve_state)

/** `ended` is told whether the reservation was cancelled. Even if it wasn't, its state may have changed. */
export function useCancellation(ended: (done: boolean) => unknown) {
  const { busy, once } = useBusy()
  const outcomeOf = useOutcome()

  const cancel = ({ reserve_id }: Reservation) => once(async () => {
    if (!(await showModal({ title: '提示', content: '您确定要取消该预约吗？' })).confirm) return
    const { done, message } = await outcomeOf(
      ask('/store/api/reserve/cancel', { reserve_id }, 'quiet'),
      async () => {
        const { data: now } = await ask('/store/api/reserve/detail', { reserve_id }, 'twice')
        return now && now.reserve_state === 'cancelled'
      },
    )
    if (!done) showToast({ title: message })
    await ended(done === true)
  })

  return { cancelling: busy, cancel }
}
