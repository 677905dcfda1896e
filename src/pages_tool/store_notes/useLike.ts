/** The likes of the shop's notes. */
import { explain, openLogin } from '@/common/login/session'
import { ask, onlyZero } from '@/common/ask'
import { SECOND_TAP, useBusy } from '@/common/useBusy'
import { sum } from '@/common/values/values'
import { store } from '@/store/state'
import type { StoreNote } from '@/types/notes'

type LikedNote = Pick<StoreNote, 'note_id' | 'is_dianzan' | 'dianzan_num'>

export const isLiked = ({ is_dianzan }: LikedNote) => is_dianzan === 1

/** `back` is the page to which a guest returns after the login. `shown` finds the note that the page shows when the shop answers. */
export function useLike(back: string, shown: (note_id: number) => LikedNote | undefined) {
  const { once } = useBusy(SECOND_TAP)
  let changes = 0

  const change = (note: LikedNote) => once(async () => {
    const { note_id } = note
    const liked = !isLiked(note)
    const dianzan_num = sum(note.dianzan_num, liked ? 1 : -1)
    const url = liked ? '/notes/api/record/add' : '/notes/api/record/delete'
    const reply = await ask(url, { note_id }, 'quiet').then(onlyZero)
    const done = reply.outcome === 'lost'
      ? Number((await ask('/notes/api/record/isDianzan', { note_id }, 'twice')).data) === Number(liked)
      : Number(reply.data) > 0
    changes++
    if (done) Object.assign(shown(note_id) ?? {}, { dianzan_num, is_dianzan: liked ? 1 : 0 })
    else explain(reply)
  }, note.note_id)

  /** Promises the shop's answer to a question about likes. If a like has changed since the question was sent, asks again. */
  async function upToDate<Reply>(request: () => Promise<Reply>): Promise<Reply> {
    const before = changes
    const reply = await request()
    return before === changes ? reply : upToDate(request)
  }

  return { giveLike: (note: LikedNote) => store.token ? change(note) : openLogin(back), upToDate }
}
