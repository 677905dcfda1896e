/** Pages that the shop has decorated. They load their layout each time they are shown, and have their widgets renew. */
import { shallowReactive } from 'vue'
import { useReferral } from '@/common/page/scene'
import { showToast } from '@/common/toast'
import { scrollPageTo } from '@/shell/pageActions'
import { onHide, onLoad, onPullDownRefresh, onShareRecord, onShow, usePage } from '@/shell/page'
import { changeQuery, stopPullDownRefresh } from '@/shell/stack'
import { getStorage, removeStorage } from '@/shell/phone/storage'
import { setComponentRefresh, setDiySeckillInterval, store } from '@/store/state'
import type { DiyComponentValue, DiyData, DiySwitch } from '@/types/diy'
import { init } from '../site'
import { fetchLayout, MEMBER_LAYOUT, NO_LAYOUT } from './layout'
import { readRecord } from './record'
import { useStoreChoice } from '../stores/useStoreChoice'
import { useStage } from '../useStage'

const SHOP_CLOSED = -3

export function useDiyPage({ name = '', openBottomNav = false } = {}) {
  const page = usePage()
  const storeChoice = useStoreChoice()

  const state = shallowReactive({
    /** The layout's number, or else its name. */
    id: '0',
    name,
    /** Without `global` no layout has come yet. */
    diyData: {} as DiyData,
    topIndexValue: undefined as DiyComponentValue | undefined,
    openBottomNav: openBottomNav as DiySwitch | undefined,
    /** The first layout is loading. */
    loading: false,
    /** The message while the page has no widgets; empty until the shop has answered. */
    fault: '',
    storeChoice,
    hasWidgets,
    retry,
  })

  const isMemberIndexPage = () => state.name === MEMBER_LAYOUT || page.route === 'pages_tool/member/index'
  /** Category tabs count as a widget. They stay in `state` when the shop removes the layout, but then nothing is drawn. */
  function hasWidgets(): boolean {
    return Boolean(state.diyData.value?.length || (state.diyData.global && state.topIndexValue))
  }

  useReferral()
  onLoad(query => {
    state.id = query.id || '0'
    if (name !== MEMBER_LAYOUT) state.name = query.name || name
    removeStorage('manual_store_info')
    removeStorage('manual_change_store')
  })

  onShow(async () => {
    setTitle()
    if (isMemberIndexPage() && hasWidgets()) return
    if (!isMemberIndexPage()) setComponentRefresh()
    storeChoice.renewLocation()
    await getDiyInfo()
    if (!page.shown) return
    setDiySeckillInterval(1)
    if (getStorage('manual_change_store')) {
      removeStorage('manual_change_store')
      scrollPageTo(0)
    }
  })
  onHide(() => setDiySeckillInterval(0))

  onPullDownRefresh(async () => {
    if (hasWidgets()) {
      fetchMissingSite()
      setComponentRefresh()
      setTimeout(stopPullDownRefresh, 50)
    } else {
      await retry()
      stopPullDownRefresh()
    }
  })

  onShareRecord(() => {
    const { id, name } = page.query
    const layout = id ? `?id=${id}` : name ? `?name=${name}` : ''
    return { title: store.siteInfo?.site_name ?? '', path: `/${page.route}${layout}` }
  })

  function retry(): Promise<void> {
    fetchMissingSite()
    return getDiyInfo()
  }

  /** A start without network has no site configuration, and so no bottom navigation and no theme. */
  function fetchMissingSite(): void {
    if (!store.initStatus) init().catch(() => {})
  }

  const stage = useStage()
  const getDiyInfo = (): Promise<void> => stage.begin(async still => {
    state.loading = !hasWidgets()
    // A page without widgets shows a failure itself, so the request is quiet.
    const reply = await still(fetchLayout(state.id, state.name, state.loading))
    // After a lost answer the page stays as it is.
    if (reply.outcome !== 'lost') {
      const isClosed = reply.outcome === 'refused' && reply.code === SHOP_CLOSED
      state.fault = isClosed ? reply.message : NO_LAYOUT
      if (reply.data?.value) accept(reply.data.value)
      else if (!reply.data) {
        const turns = !isClosed && turnToOwnLayout()
        // A page that has shown no widgets yet shows the fault itself.
        if (page.shown && (turns || hasWidgets())) showToast({ title: state.fault })
        state.diyData = {}
        if (turns) return getDiyInfo()
      }
    }
    state.loading = false
  })

  /** Changes to the page's own layout. A shared link can name a layout that the shop has removed since. */
  function turnToOwnLayout(): boolean {
    if (!name || (state.id === '0' && state.name === name)) return false
    Object.assign(state, { id: '0', name, topIndexValue: undefined })
    const { id, name: removed, ...query } = page.query
    changeQuery(page, query)
    return true
  }

  function accept(text: string) {
    try {
      const { diyData, topIndexValue } = readRecord(text)
      state.diyData = diyData
      state.topIndexValue = topIndexValue ?? state.topIndexValue
      // A page without widgets keeps the bottom navigation, which leads to other pages, whatever its layout says.
      if (diyData.value?.length || topIndexValue || Number(diyData.global?.openBottomNav) === 1) state.openBottomNav = diyData.global?.openBottomNav
      setTitle()
    } catch (failure) {
      console.error('[diyview] the layout can\'t be read:', failure)
    }
  }

  function setTitle() {
    page.title = state.diyData.global?.title || page.title
  }

  return state
}

export type DiyPage = ReturnType<typeof useDiyPage>
