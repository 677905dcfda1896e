import { tellWhy } from '@/common/ask'
import { lang } from '@/common/lang'
import { changeMember, getMemberInfo } from '@/common/login/session'
import { goBack } from '@/common/page/navigation'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { store } from '@/store/state'
import type { Asked, FreePath } from '@/types/endpoints'
import type { Member } from '@/types/member'

interface Outcome {
  leave?: () => void
  /** The message after saving, and for how many milliseconds the member sees it before the page closes. */
  title?: string
  wait?: number
  /** The message when neither an answer nor the member's record tells whether the shop has saved the change. */
  unsure?: string
}

/** Saves a change of the member's record, and closes the form once the shop has saved it. */
export function useProfileSave({ leave = () => goBack('/pages_tool/member/info'), title = lang('updateSuccess'), wait = 0, unsure }: Outcome = {}) {
  const { busy, once } = useBusy()
  const jump = useDelayedJump()

  /** Promises false when the shop hasn't saved the change, and undefined for a tap while another change is being saved. */
  const save = <P extends FreePath>(url: P, data: Asked<P>, changes = data as Partial<Member>) => once(async () => {
    const before = store.memberInfo
    const reply = await changeMember(url, data, changes, 'quiet')
    const done = reply.outcome === 'lost' ? await wasSaved(changes, before) : reply.outcome === 'accepted'
    if (!done) {
      if (reply.outcome === 'lost' && unsure) showToast({ title: unsure })
      else tellWhy(reply)
      return false
    }
    showToast({ title })
    await jump(leave, wait)
    return true
  })

  return { busy, save }
}

/** After a lost answer, the member's record tells whether the shop has saved the change. */
async function wasSaved(changes: Partial<Member>, before: Member | null): Promise<boolean> {
  const member = await getMemberInfo(true)
  const holds = (record: Member | null | undefined) =>
    record && Object.entries(changes).every(([field, value]) => String(record[field as keyof Member]) === String(value))
  return !holds(before) && Boolean(holds(member))
}
