/**
 * Sends a member's message. If the shop refuses, the member is told why. If the answer gets lost, the conversation's history shows
 * whether the message has arrived.
 */
import type { Reply } from '../ask'
import { showToast } from '../toast'

interface Talk<Copy, Answer> {
  post: (copy: Copy) => Promise<Reply<Answer | null>>
  /** Takes over the shop's answer; false if there is nothing in it. */
  accept: (copy: Copy, answer: Answer | null) => boolean
  /** Loads new messages, and promises whether all of them have come. */
  refresh: () => Promise<boolean>
  /** Whether the history hasn't shown the message yet. */
  isOpen: (copy: Copy) => boolean
  /** "unsent" when the shop certainly doesn't have it. */
  mark: (copy: Copy, state: 'sending' | 'unsent' | 'lost') => void
  /** Puts the message at the end, to be sent anew. */
  renew: (copy: Copy) => Copy
}

export function sendingTo<Copy, Answer>({ post, accept, refresh, isOpen, mark, renew }: Talk<Copy, Answer>) {
  /** Promises whether the shop has the message. A lost message is marked; if it was marked before, a toast says so as well. */
  async function send(copy: Copy, again = false): Promise<boolean> {
    const reply = await post(copy)
    if (reply.outcome === 'accepted' && accept(copy, reply.data)) return true
    if (reply.outcome !== 'lost') {
      mark(copy, 'unsent')
      showToast({ title: reply.message || '发送失败' })
      return false
    }
    await refresh()
    return !isOpen(copy) || lose(copy, again)
  }

  function lose(copy: Copy, isTold: boolean): false {
    mark(copy, 'lost')
    if (isTold) showToast({ title: '发送失败，请检查网络' })
    return false
  }

  async function sendAgain(copy: Copy, mayHaveArrived: boolean): Promise<boolean> {
    mark(copy, 'sending')
    const complete = !mayHaveArrived || await refresh()
    if (!isOpen(copy)) return true
    return complete ? send(renew(copy), true) : lose(copy, true)
  }

  return { send, sendAgain }
}
