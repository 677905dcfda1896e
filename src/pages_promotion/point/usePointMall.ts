/** The points mall: its offers, and the points that the member can spend there. */
import { computed, reactive, shallowRef } from 'vue'
import { useActivityGate } from '@/common/activity/useActivityGate'
import { openLogin } from '@/common/login/session'
import { redirectTo } from '@/common/page/navigation'
import type { Route } from '@/common/page/pageTable'
import { useReferral } from '@/common/page/scene'
import { useMemberPoints } from '@/common/point/useMemberPoints'
import { ask } from '@/common/ask'
import { asPage, askPage } from '@/common/askPage'
import { NO_ANSWER, showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { useLiveList } from '@/common/usePagedList'
import { useRecord } from '@/common/useRecord'
import { onLoad, onShow, usePage } from '@/shell/page'
import { store } from '@/store/state'
import type { GameType } from '@/types/game'
import type { ExchangeListItem, ExchangeType } from '@/types/pointExchange'
import type { RechargePackage } from '@/types/recharge'

const gamePages: Readonly<Record<GameType, Route>> = {
  cards: '/pages_promotion/game/cards',
  egg: '/pages_promotion/game/smash_eggs',
  turntable: '/pages_promotion/game/turntable',
}

const LIST = '/pointexchange/api/goods/page'

export function usePointMall() {
  useActivityGate('point')
  useReferral()

  const { points, renew: renewPoints } = useMemberPoints()

  /** All items of one kind. */
  const shelfOf = (type: ExchangeType) => useRecord(() => ask(LIST, { page_size: 0, type }).then(asPage))
  const coupons = shelfOf(2)
  const packets = shelfOf(3)

  const goods = useLiveList<ExchangeListItem>(asked => askPage(LIST, { ...asked, type: 1 }), 'id')

  /** The recharge packages that bring points; undefined until they have been asked for. */
  const offers = shallowRef<RechargePackage[]>()
  async function loadOffers(): Promise<void> {
    const { data: packages } = await ask('/memberrecharge/api/memberrecharge/page', { page_size: 100, page: 1 }, 'twice')
    if (packages) offers.value = packages.list?.filter(({ point }) => point > 0)
    offers.value ??= []
  }

  /** The newest game. Null if the shop has none, undefined while that isn't known. */
  const newestGame = shallowRef<{ game_type: GameType, game_id: number } | null>()
  async function loadGame(): Promise<void> {
    const { data: newest } = await ask('/api/game/newestgame', 'twice')
    if (newest !== undefined) newestGame.value = newest
  }

  const page = usePage()
  const { once } = useBusy()
  const luckdraw = () => once(async () => {
    if (newestGame.value === undefined) await loadGame()
    if (!page.shown) return
    const game = newestGame.value
    if (!game) showToast({ title: game === null ? '暂无相关活动' : NO_ANSWER })
    else if (gamePages[game.game_type]) redirectTo(gamePages[game.game_type], { id: game.game_id })
  })

  function load(): void {
    void renewPoints()
    void coupons.load()
    void packets.load()
    void loadOffers()
  }
  onLoad(() => void loadGame())
  onShow(load)

  return reactive({
    point: computed(() => store.token ? points.value : 0),
    coupons, packets, goods, offers, luckdraw,
    /** Renews everything but the list of goods. */
    renew() {
      load()
      void loadGame()
    },
    /** Opens a page for members. A guest logs in first. */
    redirect: (route: Route) => store.token ? redirectTo(route) : openLogin(route),
  })
}
