/** One note of the shop, and whether the member likes it. */
import { reactive, watch } from 'vue'
import { leaveFor } from '@/common/page/navigation'
import { readLink } from '@/common/page/scene'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { ask, onlyZero, tellWhy } from '@/common/ask'
import { useRecord } from '@/common/useRecord'
import { sum } from '@/common/values/values'
import { onShow, usePage } from '@/shell/page'
import { store } from '@/store/state'
import type { Flag } from '@/types/member'
import { useLike } from './useLike'

export function useNote() {
  const note_id = readLink(usePage().query).id('note_id')
  const jump = useDelayedJump()
  const leave = () => jump(() => leaveFor('/pages_tool/store_notes/note_list'))

  const note = useRecord(() => ask('/notes/api/notes/detail', { note_id }), reply => {
    if (reply.code !== 0) tellWhy(reply)
    return leave()
  })
  if (note_id) void note.load()
  else void leave()

  const like = reactive({ note_id, is_dianzan: 0 as Flag, dianzan_num: 0 })
  watch(() => note.data, known => (like.dianzan_num = sum(known?.dianzan_num)))

  const { giveLike, upToDate } = useLike('/pages/index/index', () => like)
  async function isDianzan(): Promise<void> {
    const reply = await upToDate(() => ask('/notes/api/record/isDianzan', { note_id }, 'twice').then(onlyZero))
    if (reply.outcome === 'accepted') like.is_dianzan = reply.data === 1 ? 1 : 0
    else if (reply.outcome === 'refused' && store.token) tellWhy(reply)
  }
  onShow(() => {
    if (note_id && store.token) void isDianzan()
  })

  return reactive({ note, like, giveLike: () => giveLike(like) })
}
