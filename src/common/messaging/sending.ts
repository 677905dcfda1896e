/** How what a member has written reaches the shop: a refusal is told, and where only the answer may have been lost, the history knows. */
import type { Reply } from '../ask'
import { showToast } from '../toast'

interface Talk<Copy, Answer> {
  post: (copy: Copy) => Promise<Reply<Answer>>
  /** False for an answer that is none. */
  accept: (copy: Copy, answer: Answer) => boolean
  /** Fetches what is new; tells whether all has come. */
  refresh: () => Promise<boolean>
  /** The history hasn't shown it yet. */
  isOpen: (copy: Copy) => boolean
  /** "unsent" when the shop certainly doesn't have it. */
  mark: (copy: Copy, state: 'sending' | 'unsent' | 'lost') => void
  /** Puts it at the end, as something new. */
  renew: (copy: Copy) => Copy
}

export function sendingTo<Copy, Answer>({ post, accept, refresh, isOpen, mark, renew }: Talk<Copy, Answer>) {
  /** Tells whether the shop has it. */
  async function send(copy: Copy): Promise<boolean> {
    const reply = await post(copy)
    if (reply.outcome === 'accepted' && accept(copy, reply.data)) return true
    if (reply.outcome !== 'lost') {
      mark(copy, 'unsent')
      showToast({ title: reply.message || '发送失败' })
      return false
    }
    await refresh()
    if (isOpen(copy)) mark(copy, 'lost')
    return !isOpen(copy)
  }

  async function sendAgain(copy: Copy, mayHaveArrived: boolean): Promise<boolean> {
    mark(copy, 'sending')
    const complete = !mayHaveArrived || await refresh()
    if (!isOpen(copy)) return true
    if (complete) return send(renew(copy))
    mark(copy, 'lost')
    showToast({ title: '发送失败，请检查网络' })
    return false
  }

  return { send, sendAgain }
}
