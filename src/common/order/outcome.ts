/** What has come of a step with an order, whether or not the member hears of it where he has begun it. */
import { onScopeDispose, ref, watch } from 'vue'
import { hideLoading, showLoading } from '@/shell/screen/overlays'
import { usePage } from '@/shell/page'
import type { Reply } from '../ask'
import { onMessage } from '../messaging/imHub'
import { NO_ANSWER } from '../toast'

/** Steps that ended after the member had left their page. */
const late = ref(0)

/** `indicated` steps have no button that shows them under way. */
export function useOutcome({ indicated = false } = {}) {
  const page = usePage()
  /** An earlier try may have done it, and the shop refuse the next one for that. */
  let unheard = false

  /** The step is asked for quietly. When the shop's answer was lost, `isDone` looks whether it has done it; `done` is undefined when nobody knows. */
  return async function outcomeOf(step: Promise<Reply>, isDone: () => Promise<boolean | undefined>) {
    if (indicated) showLoading()
    const reply = await step
    const refused = reply.outcome === 'refused'
    const done = reply.outcome === 'lost' || (refused && unheard) ? await isDone() : !refused
    unheard = done === undefined || (unheard && refused)
    if (!page.shown) late.value++
    else if (indicated) hideLoading()
    const message = reply.outcome !== 'lost' && !(refused && done)
      ? reply.message
      : done ? '操作成功' : done === undefined ? '网络异常，暂时无法确认结果' : NO_ANSWER
    return { done, message }
  }
}

/** Loads what the member sees anew when something has changed that he had begun on another page, or with messages: who takes his order writes. */
export function useLateChanges(load: () => unknown): void {
  const page = usePage()
  /** Many may come at once, and mean one load. */
  const messages = ref(0)
  watch([late, messages], () => page.shown && load())
  onScopeDispose(onMessage(() => void messages.value++))
}
