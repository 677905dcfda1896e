/** Draws: they are paid for together, decided by the shop, and then played one after the other. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { openLogin } from '@/common/login/session'
import { redirectTo } from '@/common/page/navigation'
import { ask, replyTo, sendRequest } from '@/common/request'
import { serverTime } from '@/common/serverClock'
import { NO_ANSWER, showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { showModal } from '@/shell/overlays'
import { store } from '@/store/state'
import type { ApiResponse } from '@/types/api'
import type { Answer } from '@/types/endpoints'
import type { LotteryDraw } from '@/types/lottery'
import { asksForLogin } from './login'
import { useWheel } from './useWheel'
import type { Zones } from './useZones'
import { fieldOf } from './wheel'

const DRAW = '/lotteryzone/api/lottery/draw'
const RECORDS = '/lotteryzone/api/lottery/recentRecords'

export interface DrawHint {
  number: number
  total: number
  draw: LotteryDraw
}

interface Purse {
  /** Cents. */
  readonly balance: number
  /** Whether the balance could be asked for. */
  renew: () => Promise<boolean>
}

/** `told` is called when the member knows what his draws have brought. */
export function useDraws(zones: Zones, purse: Purse, told: () => void) {
  /** How many draws he wants; 0 until he has chosen. */
  const times = ref(0)
  watch(() => zones.shown.zone?.zone_id, () => (times.value = 0))

  /** Paid and still to be played, on the wheel of the zone where they were bought. */
  const paid = shallowRef<{ place: Zones['shown'], draws: LotteryDraw[], since: number }>()
  const spinning = ref(false)
  const hint = shallowRef<DrawHint>()
  /** What he has just drawn. */
  const result = shallowRef<LotteryDraw[]>()
  const { busy: paying, once } = useBusy()
  const wheel = useWheel()

  function choose(wanted: number): void {
    if (!paying.value && !paid.value) times.value = wanted
  }

  /** A purchase whose answer got lost. Before the next one it has to be known whether it was paid. */
  let unheard: { zone_id: number, since: number } | undefined

  /** Whether the shop has noted no draws. If it has, or nobody can tell, the member hears so. */
  async function wasUnpaid({ zone_id, since }: NonNullable<typeof unheard>): Promise<boolean> {
    const records = await ask(RECORDS, { page_size: 8, zone_id }, { quiet: true })
    if (!records?.list) showToast({ title: '网络异常，暂时无法确认结果' })
    if (!records?.list?.some(({ create_time }) => Number(create_time) >= since)) return Boolean(records?.list)
    unheard = undefined
    times.value = 0
    told()
    void showModal({
      title: '抽奖已支付', content: '没有收到抽奖结果，中奖奖品请在「我的奖品」中查看', confirmText: '去查看', cancelText: '知道了',
    }).then(({ confirm }) => confirm && openPrizes())
    return false
  }

  async function buy(): Promise<void> {
    const place = zones.shown
    const { zone_id, price } = place.zone!
    const wanted = times.value
    if (unheard && !(await wasUnpaid(unheard))) return
    unheard = undefined
    const cost = price * wanted
    // He may have come back with more.
    if (purse.balance < cost && !(await purse.renew())) return showToast({ title: NO_ANSWER })
    if (purse.balance < cost) return void offerRecharge()

    const since = serverTime()
    const reply = await replyTo(sendRequest({ url: DRAW, data: { zone_id, times: wanted }, async: false, quiet: true }))
    if (!reply) {
      unheard = { zone_id, since }
      if (await wasUnpaid(unheard)) showToast({ title: NO_ANSWER })
      return
    }
    void purse.renew()
    if (reply.code < 0) return refused(reply)
    paid.value = { place, draws: drawsIn(reply.data), since }
    showToast({ title: '支付成功，点击立即抽奖' })
  }

  function refused(reply: ApiResponse): void {
    if (asksForLogin(reply)) return
    if (reply.data === 'NEED_RECHARGE' || reply.message?.includes('余额不足')) void offerRecharge()
    else showToast({ title: reply.message || '抽奖失败' })
  }

  async function play(): Promise<void> {
    const { place, draws } = paid.value!
    zones.show(place)
    spinning.value = true
    for (const [at, draw] of draws.entries()) {
      await wheel.stopAt(fieldOf(draw, place.zone!.fields))
      if (draws.length === 1) continue
      hint.value = { number: at + 1, total: draws.length, draw }
      await wheel.show(1500)
      hint.value = undefined
    }
    if (draws.length > 1) await wheel.show(200)
    spinning.value = false
    paid.value = undefined
    times.value = 0
    result.value = draws
    told()
  }

  /** The next step, whichever it is. */
  function goOn(): void {
    if (paying.value || spinning.value) return
    if (!zones.shown.zone && !paid.value) showToast({ title: '专区未加载' })
    else if (!store.token) openLogin()
    else if (paid.value) void play()
    else if (times.value) void once(buy)
    else showToast({ title: '请选择抽奖档位' })
  }

  function openPrizes(): void {
    result.value = undefined
    redirectTo('/pages_tool/lottery/my_prize')
  }

  return reactive({
    times, paying, spinning, hint, result, wheel, choose, goOn, openPrizes,
    /** How many are paid and still to be played, the present ones too. */
    waiting: computed(() => paid.value?.draws.length ?? 0),
    /** The shop's records from this second on would tell him before the wheel does. */
    secretFrom: computed(() => paid.value?.since ?? Infinity),
  })
}

export type Draws = ReturnType<typeof useDraws>

/** An accepted draw without anything in it has brought nothing. */
function drawsIn(data: Answer<typeof DRAW>): LotteryDraw[] {
  const draws = data && 'draws' in data ? data.draws : undefined
  return draws?.length ? draws : [data as LotteryDraw ?? {}]
}

async function offerRecharge(): Promise<void> {
  const { confirm } = await showModal({ title: '余额不足', content: '当前余额不足以支付本次抽奖，是否前往充值？', confirmText: '去充值' })
  if (confirm) redirectTo('/pages_tool/recharge/list')
}
