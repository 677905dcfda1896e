/** The events in a page's life, for the page and every component on it. */
import { getCurrentInstance, inject, onBeforeMount, onBeforeUnmount, readonly, ref, type Component, type InjectionKey } from 'vue'
import { runEach } from './lastHandler'
import type { PageStyle } from './pageStyle'
import { inForeground } from './phone/system'

export type BackSource = 'backbutton' | 'navigateBack'

interface ShareRecord {
  title: string
  path: string
  imageUrl?: string
}

interface PageEvents {
  show: () => void
  hide: () => void
  unload: () => void
  /** The page ends the refresh itself, with `stopPullDownRefresh`. */
  pullDownRefresh: () => void
  /** True keeps the page where it is. */
  backPress: (event: { from: BackSource }) => boolean | void
  share: () => ShareRecord
}

type Listeners = { [Event in keyof PageEvents]: Set<PageEvents[Event]> }

export interface Page {
  readonly id: string
  readonly route: string
  readonly query: Readonly<Record<string, string>>
  readonly style: PageStyle
  readonly component: Component
  readonly listeners: Listeners
  /** Shown in the title bar and as the document's title. */
  title: string
  /** The title bar's colours, when the page changed them. */
  barColors?: { text: string, background: string }
  /** True for the page on top of the stack, also while the client is in the background. */
  shown: boolean
  /** Its place in the browser's history. */
  depth: number
  scrollTop: number
  refreshing: boolean
  /** Height of the bars that stay at its top while it scrolls, as a style length. */
  head?: string
  /** Height of the part that a bar at its foot covers, as a style length. */
  foot?: string
}

export const pageKey: InjectionKey<Page> = Symbol('page')

export function listeners(): Listeners {
  return {
    show: new Set(), hide: new Set(), unload: new Set(), pullDownRefresh: new Set(), backPress: new Set(), share: new Set(),
  }
}

/** The page that the present component stands on; undefined outside pages and outside set-up. */
export function currentPage(): Page | undefined {
  return getCurrentInstance() ? inject(pageKey, undefined) : undefined
}

export function usePage(): Page {
  const page = currentPage()
  if (!page) throw new Error('Only a component of a page has a page')
  return page
}

function listen<Event extends keyof PageEvents>(event: Event, listener: PageEvents[Event]): void {
  const heard: Set<PageEvents[Event]> = usePage().listeners[event]
  heard.add(listener)
  // `unload` is told before the page's components are unmounted, so they still hear it.
  onBeforeUnmount(() => heard.delete(listener))
}

/** Runs once, with the page's query, before the page is drawn for the first time and before `onShow`. */
export function onLoad(run: (query: Record<string, string>) => void): void {
  const page = usePage()
  beforeFirstDrawing('load', () => run({ ...page.query }))
}

/** Runs when the page comes to the top, the client to the foreground or the network back. The first time is before the component is drawn. */
export function onShow(run: () => void): void {
  const page = usePage()
  listen('show', run)
  beforeFirstDrawing('show', () => {
    if (page.shown) run()
  })
}

/** Runs when another page covers this one, or the client goes to the background. */
export const onHide = (run: () => void) => listen('hide', run)
/** Runs when the page ends. */
export const onUnload = (run: () => void) => listen('unload', run)
export const onPullDownRefresh = (run: () => void) => listen('pullDownRefresh', run)
export const onBackPress = (run: PageEvents['backPress']) => listen('backPress', run)
/** Returns the record that a share of this page carries. */
export const onShareRecord = (run: PageEvents['share']) => listen('share', run)

/** Whether the member sees the page: it is on top, and the client in the foreground. */
export function useInSight() {
  const inSight = ref(false)
  onShow(() => (inSight.value = inForeground()))
  onHide(() => (inSight.value = false))
  onUnload(() => (inSight.value = false))
  return readonly(inSight)
}

const firstSteps = new WeakMap<object, Record<'load' | 'show', (() => void)[]>>()

function beforeFirstDrawing(kind: 'load' | 'show', step: () => void): void {
  const component = getCurrentInstance()!
  let steps = firstSteps.get(component)
  if (!steps) {
    firstSteps.set(component, steps = { load: [], show: [] })
    const { load, show } = steps
    onBeforeMount(() => runEach([...load, ...show]))
  }
  steps[kind].push(step)
}
