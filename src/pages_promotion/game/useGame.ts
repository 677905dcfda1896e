/** A game that members play for points: what the shop says of it, what they have to spend, and their draws. */
import { computed, reactive, shallowRef, watch } from 'vue'
import { openLogin } from '@/common/login/session'
import { useLoginOffer } from '@/common/login/useLoginGate'
import { getCurrentShareRoute, HOME, redirectTo } from '@/common/page/navigation'
import { readLink, useReferral } from '@/common/page/scene'
import { useAddonGate } from '@/common/page/useAddonGate'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { endedLogin, replyTo, sendRequest } from '@/common/request'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { useRecord } from '@/common/useRecord'
import { useServerTime } from '@/common/useServerTime'
import { onShareRecord, onShow, usePage } from '@/shell/page'
import { store } from '@/store/state'
import type { DrawResult, GameInfo, GameType } from '@/types/game'

const kinds = {
  turntable: { info: '/turntable/api/turntable/info', lottery: '/turntable/api/turntable/lottery', closed: '商家未开启幸运抽奖' },
  egg: { info: '/egg/api/egg/info', lottery: '/egg/api/egg/lottery', closed: '商家未开启砸金蛋' },
  cards: { info: '/cards/api/cards/info', lottery: '/cards/api/cards/lottery', closed: '商家未开启刮刮乐' },
} as const satisfies Record<GameType, object>

const momentsOf = (game: GameInfo | undefined) => [game?.start_time, game?.end_time].map(Number)

export const isWin = ({ is_winning }: DrawResult) => Number(is_winning) === 1

/** `reveal` shows how a draw comes out, from the tap on. It is promised the result, or nothing where the draw has failed. */
export function useGame(type: GameType, reveal: (result: Promise<DrawResult | undefined>) => Promise<unknown> | void = () => {}) {
  const kind = kinds[type]
  const page = usePage()
  const id = readLink(page.query).id('id')
  const jump = useDelayedJump()
  useReferral()
  useAddonGate(type, kind.closed)
  useLoginOffer()

  const record = useRecord<GameInfo>(() => sendRequest({ url: kind.info, data: { id }, async: false }), missing)
  function missing() {
    // What is there still serves, and there may be a result to look at.
    if (record.data) return
    showToast({ title: '未获取到活动信息！' })
    return jump(() => redirectTo(HOME), 1500)
  }
  const purse = useRecord(() => sendRequest({ url: '/api/memberaccount/info', data: { account_type: 'point' }, async: false, quiet: true }), () => {})
  const points = computed(() => store.token && purse.data ? Math.trunc(Number(purse.data.point)) || 0 : undefined)

  function renew() {
    void record.load()
    if (store.token) void purse.load()
  }
  /** How much of its time has come: it begins and ends under the member's eyes. */
  const time = useServerTime(now => momentsOf(record.data).find(moment => moment > now))
  const passed = () => record.data && momentsOf(record.data).filter(moment => moment <= time.value).length
  watch(passed, (_, before) => before !== undefined && record.load())

  const { busy, once } = useBusy()
  // While something is being drawn, the figures would give away what it is.
  onShow(() => busy.value || renew())
  watch(() => store.token !== '', loggedIn => loggedIn && page.shown && renew())

  /** Stays until the member has seen it. */
  const result = shallowRef<DrawResult>()

  /** Why he can't draw, as far as that is known here; else the shop decides. */
  function hindrance({ surplus_num, level_id, level_name, points: price }: GameInfo): string | undefined {
    if (Number(surplus_num) <= 0) return '您的抽奖次数已用完'
    if (type === 'turntable' && store.memberInfo && !admits(level_id, store.memberInfo.member_level)) return `该活动只有${level_name}等级的会员可参与该活动`
    if (!purse.loading && !purse.failed && points.value !== undefined && points.value < Number(price)) return '积分不足'
  }

  async function draw(game: GameInfo): Promise<DrawResult | undefined> {
    const reply = await replyTo(sendRequest({ url: kind.lottery, data: { id }, async: false, quiet: true }))
    if (!reply) showToast({ title: '网络异常，是否中奖请看“我的中奖记录”', duration: 3000 })
    else if (reply.code >= 0) {
      record.data = { ...game, surplus_num: Number(game.surplus_num) - 1 }
      if (purse.data) purse.data = { ...purse.data, point: (points.value ?? 0) - Number(game.points) }
      return reply.data ?? { is_winning: 0 }
    } else if (!endedLogin(reply)) showToast({ title: reply.message })
  }

  const lottery = () => once(async () => {
    const game = record.data
    if (!store.token) return openLogin()
    if (!game || Number(game.status) !== 1 || result.value) return
    const title = hindrance(game)
    if (title) return showToast({ title })
    const drawn = draw(game)
    await reveal(drawn)
    result.value = await drawn
    renew()
  })

  onShareRecord(() => ({ title: record.data?.game_name ?? '', path: getCurrentShareRoute(store.memberInfo?.member_id).path }))

  return reactive({ id, record, points, busy, result, lottery })
}

export type Game = ReturnType<typeof useGame>

export const admits = (levels: GameInfo['level_id'], level: number) =>
  Number(levels) === 0 || String(levels).split(',').map(Number).includes(Number(level))
