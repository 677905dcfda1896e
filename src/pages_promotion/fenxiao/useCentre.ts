/** A distributor at home: his record, his team and where he stands. Whoever is none is led to where he can become one. */
import { reactive, ref, shallowRef, toRefs } from 'vue'
import { loadWords } from '@/common/fenxiao/useFenxiaoPage'
import { getMemberInfo } from '@/common/login/session'
import { useLoginGate } from '@/common/login/useLoginGate'
import { redirectTo } from '@/common/page/navigation'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { ask, replyTo, sendRequest } from '@/common/request'
import { showToast } from '@/common/toast'
import { useRecord } from '@/common/useRecord'
import { store } from '@/store/state'
import type { FenxiaoLevel } from '@/types/fenxiao'

export function useCentre() {
  const jump = useDelayedJump()
  const leaveWith = (title: string, mask?: boolean) => {
    showToast({ title, mask, duration: mask ? 2000 : 1500 })
    return jump(() => redirectTo('/pages_tool/member/index', {}, 'reLaunch'), 2000)
  }

  /** Nobody is shown as a distributor before the shop says that it has any. */
  const info = useRecord(async () => {
    const basics = await sendRequest({ url: '/fenxiao/api/config/basics', async: false })
    if (basics.code !== 0 || !basics.data) return { ...basics, code: Math.min(basics.code, -1), data: null }
    if (!(Number(basics.data.level) > 0)) return { ...basics, code: -1, message: OFF, data: null }
    const reply = await sendRequest({ url: '/fenxiao/api/fenxiao/detail', async: false })
    return Number(reply.data?.status) === -1 ? { ...reply, code: -1, message: FROZEN, data: null } : reply
  }, ({ code, message }) => {
    if (code >= 0) return jump(() => redirectTo('/pages_promotion/fenxiao/apply', {}, 'redirectTo'))
    if (message === OFF || message === FROZEN) return leaveWith(message, message === OFF)
    showToast({ title: message })
  })

  const teamNum = ref({ num: 0, fenxiao_num: 0 })
  const ranks = ref({ profit: 0, invited_num: 0 })
  const templateId = ref('')
  const levelList = shallowRef<FenxiaoLevel[]>([])

  const quiet = { quiet: true } as const
  async function rank(type: 'profit' | 'invited_num') {
    const place = await ask('/fenxiao/api/fenxiao/ranking', { type }, quiet)
    if (place !== undefined) ranks.value = { ...ranks.value, [type]: place }
  }

  async function load() {
    loadWords()
    void replyTo(sendRequest({ url: '/fenxiao/api/Level/lists', async: false, quiet: true })).then(reply => {
      if (reply?.code === 0 && reply.data) levelList.value = reply.data
    })
    void ask('/fenxiao/api/fenxiao/posterTemplateIds', {}, quiet).then(ids => ids && (templateId.value = ids.join()))
    await info.load()
    if (!info.data) return
    // What he earns stands on goods once the shared record knows what he is.
    if (!Number(store.memberInfo?.is_fenxiao)) void getMemberInfo(true)
    void ask('/fenxiao/api/fenxiao/teamnum', {}, quiet).then(found => found && (teamNum.value = found))
    void rank('invited_num')
    void rank('profit')
  }
  useLoginGate(() => void load())

  return reactive({ info: { ...toRefs(info), load }, teamNum, ranks, templateId, levelList })
}

const OFF = '商家未开启分销'
const FROZEN = '当前分销商已冻结'
