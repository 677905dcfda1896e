/** What has come of a step with an order, whether or not the member hears of it where he has begun it. */
import { ref, watch } from 'vue'
import { hideLoading, showLoading } from '@/shell/screen/overlays'
import { usePage } from '@/shell/page'
import type { ApiResponse } from '@/types/api'
import { UNREADABLE } from '../request'
import { NO_REASON } from '../toast'

/** Steps that ended after the member had left their page. */
const late = ref(0)

/** `indicated` steps have no button that shows them under way. */
export function useOutcome({ indicated = false } = {}) {
  const page = usePage()
  /** An earlier try may have done it, and the shop refuse the next one for that. */
  let unheard = false

  /** The step is asked for quietly. When the shop's answer was lost, `isDone` looks whether it has done it; `done` is undefined when nobody knows. */
  return async function outcomeOf(step: Promise<ApiResponse>, isDone: () => Promise<boolean | undefined>) {
    if (indicated) showLoading()
    const reply = await step.catch(() => undefined)
    const heard = reply && reply.code !== UNREADABLE ? reply : undefined
    const refused = heard !== undefined && heard.code < 0
    const done = heard && !(refused && unheard) ? !refused : await isDone()
    unheard = done === undefined || (unheard && refused)
    if (!page.shown) late.value++
    else if (indicated) hideLoading()
    return { done, message: heard && !(refused && done) ? heard.message : done ? '操作成功' : done === undefined ? '网络异常，暂时无法确认结果' : NO_REASON }
  }
}

/** Loads what the member sees anew when something has changed that he had begun on another page. */
export function useLateChanges(load: () => unknown): void {
  const page = usePage()
  watch(late, () => page.shown && load())
}
