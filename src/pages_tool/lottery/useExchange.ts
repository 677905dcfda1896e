/** Exchanges prizes by an order in the escorts' hall. The escort who takes the order brings the prizes to the member in the game. */
import { computed, reactive, ref } from 'vue'
import { useLoginGate } from '@/common/login/useLoginGate'
import { leaveFor } from '@/common/page/navigation'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { ask } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { useRecord } from '@/common/useRecord'
import { checkAloud, type Rule } from '@/common/values/validate'
import { showModal } from '@/shell/screen/overlays'
import { usePage } from '@/shell/page'
import { store } from '@/store/state'
import type { LotteryExchangeOrderParams } from '@/types/lottery'
import { isTold } from './login'

const rules: Rule[] = [
  { name: 'game_name', checkType: 'required', errorMsg: '请填写游戏名称' },
  { name: 'game_sn', checkType: 'required', errorMsg: '请填写游戏编码' },
  { name: 'game_region', checkType: 'required', errorMsg: '请填写游戏大区' },
]

export function useExchange() {
  const record_ids = (usePage().query.record_ids ?? '').trim()
  const refusal = ref('')
  const preview = useRecord(
    () => ask('/lotteryzone/api/lottery/exchangePreview', { record_ids }, 'quiet'),
    reply => {
      if (!isTold(reply)) refusal.value = reply.message || '加载失败'
    },
  )
  if (record_ids) useLoginGate(() => preview.data || void preview.load(), { stays: true })

  const form = reactive({ game_name: '', game_sn: '', game_region: '', buyer_message: '' })
  const jump = useDelayedJump()
  const { busy: submitting, once } = useBusy()

  async function submit(): Promise<void> {
    if (submitting.value) return
    const ordered = preview.data?.record_ids
    if (!ordered) return showToast({ title: '数据未就绪' })
    const game = { game_name: form.game_name.trim(), game_sn: form.game_sn.trim(), game_region: form.game_region.trim() }
    if (!checkAloud(game, rules)) return
    const { confirm } = await showModal({ title: '确认兑换', content: '将该奖品提交到接单大厅给陪玩师傅，确认提交？', confirmText: '立即兑换' })
    if (confirm) await once(() => order({ record_ids: ordered, buyer_message: form.buyer_message, ...game }))
  }

  /** Sends the order. If its answer gets lost, the member can send the same prizes again: the shop makes one order of them. */
  async function order(data: LotteryExchangeOrderParams): Promise<void> {
    const reply = await ask('/lotteryzone/api/lottery/createExchangeOrder', data, 'quiet')
    if (reply.outcome === 'lost') return showToast({ title: '网络错误，请重试' })
    if (reply.outcome === 'accepted') {
      showToast({ title: '兑换订单已提交', icon: 'success' })
      return jump(() => leaveFor('/pages_tool/lottery/my_prize'), 1500)
    }
    if (!isTold(reply)) showToast({ title: reply.message || '提交失败', duration: 2000 })
  }

  return reactive({
    preview, form, submitting, submit,
    /** The reason why there is nothing to exchange. */
    obstacle: computed(() => !record_ids ? '缺少奖品记录参数' : !store.token ? '请先登录' : refusal.value),
  })
}
