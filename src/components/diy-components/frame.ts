/**
 * What the widgets of decorated pages share. A widget is one file here, named after its kind, and draws its entry of the layout:
 *
 *     const { value } = defineProps<{ value: DiyArticleEntry }>()
 *     const articles = useWidgetData(() => fetchArticles(value), [])
 *     const follow = useWidgetLink()
 *
 *     <WidgetPlaceholder :loading="articles.loading" picture="left">
 *       <div :style="entryBox(value)">
 *         <a v-for="article in articles.data" :style="itemBox(value)" @click="follow(article.link)">
 *
 * The dispatcher has already drawn the band around it. What the layout says goes into styles as single values.
 */
import { reactive, watch, type CSSProperties } from 'vue'
import { diyRedirectTo, tabRouteMatch } from '@/common/page/navigation'
import { openLogin } from '@/common/login/session'
import { usePage } from '@/shell/page'
import { rpx } from '@/shell/system'
import { store } from '@/store/state'
import type { DiyComponentValue, DiyOrnament, DiySwitch } from '@/types/diy'
import type { DiyLink } from '@/types/navigation'

export const isOn = (value: DiySwitch | null | undefined) => value === true || Number(value) === 1

/** A length of the layout. */
export const units = (length: number | string | null | undefined) => rpx(2 * (Number(length) || 0))

/** The size of a text; one that has none is as large as the page's own. */
export const textSize = (size: number | string | undefined) => Number(size) > 0 ? units(size) : undefined

const corners = (angle?: string, top?: number, bottom?: number): CSSProperties => angle === 'round'
  ? { borderRadius: `${units(top)} ${units(top)} ${units(bottom)} ${units(bottom)}` }
  : {}

export const entryCorners = (entry: DiyComponentValue) =>
  corners(entry.componentAngle, entry.topAroundRadius, entry.bottomAroundRadius)

/** The box that holds all of a widget. */
export const entryBox = (entry: DiyComponentValue): CSSProperties => ({ backgroundColor: entry.componentBgColor, ...entryCorners(entry) })

/** The box of each thing in it. */
export const itemBox = (entry: DiyComponentValue): CSSProperties => ({
  backgroundColor: entry.elementBgColor,
  ...corners(entry.elementAngle, entry.topElementAroundRadius, entry.bottomElementAroundRadius),
  ...ornamentStyle(entry.ornament),
})

export function ornamentStyle({ type, color }: DiyOrnament = {}): CSSProperties {
  if (type === 'shadow') return { boxShadow: `0 0 ${rpx(10)} ${color}` }
  return type === 'stroke' ? { borderWidth: rpx(2), borderStyle: 'solid', borderColor: color } : {}
}

/** Follows links of the layout. On the member centre guests log in first. */
export function useWidgetLink() {
  const page = usePage()
  return (link: DiyLink | null | undefined) => {
    if (link?.wap_url && !store.token && tabRouteMatch('/pages_tool/member/index', page.route)) openLogin(link.wap_url)
    else diyRedirectTo(link)
  }
}

/**
 * What a widget shows of the shop: fetched when it is created, and again when its page is refreshed or another store is chosen.
 * A `fetch` that fails leaves what was there. `loading` is true until the first one has ended.
 */
export function useWidgetData<Data>(fetch: () => Promise<Data>, initial: Data) {
  const page = usePage()
  const state = reactive({ data: initial, loading: true }) as { data: Data, loading: boolean }
  let turn = 0

  async function load(): Promise<void> {
    const mine = ++turn
    const fresh = await fetch().catch(() => undefined)
    if (mine !== turn) return
    if (fresh !== undefined) state.data = fresh
    state.loading = false
  }

  // A page that is covered catches up when it is seen again.
  let occasion = ''
  watch(() => {
    if (page.shown) occasion = `${store.componentRefresh} ${store.globalStoreInfo?.store_id}`
    return occasion
  }, load, { immediate: true })

  return state
}
