/**
 * The stack of open pages over the browser's history. Every page has its own place in the history,
 * so the address bar, reload, back and forward work. The stack decides which page is shown, and tells pages of their events.
 */
import { nextTick, reactive, shallowReactive, shallowRef, markRaw, watch, type Component } from 'vue'
import { formatAddress, parseAddress } from './address'
import { PageUnreachable, ShellFailure } from './failure'
import { runEach } from './lastHandler'
import { layersOver, stepBackOver } from './layers'
import { hideLoading } from './screen/overlays'
import { isForComposing } from './screen/composing'
import { listeners, type BackSource, type Page } from './page'
import type { PageStyle } from './pageStyle'
import { scriptable } from './scriptable'

export interface PageSource {
  style(route: string): PageStyle | undefined
  /** The first page's code comes with the query that it will open with. */
  load(route: string, query?: Page['query']): Promise<Component>
  /** Leads out of a page that was opened on its own; undefined for pages that need no such way. */
  wayOut(route: string): (() => void) | undefined
  /** The bottom navigation switches between these. */
  isTab(route: string): boolean
}

interface Place {
  id: string
  depth: number
  /** The number of places before it in the browser's history, those of other sites and of frames included. */
  index: number
  /** The lowest place that the browser still keeps. */
  floor: number
  /** The place that `guardFirstPage` leaves below the first page: a step back to it leaves the client. */
  exit?: boolean
  /** The address of the page that is still to open here. Until then the browser shows the address of the page below. */
  awaited?: string
  /** Whether it was added long after the last tap. A step back from there on an iPhone also passes over the page below. */
  late?: boolean
}

/** Milliseconds after which a jump counts as ignored: the browser sends no event then. */
const IGNORED_AFTER = 1000
/** Milliseconds by which a reload may be answered later than a request that was sent after it. */
const RELOAD_LEAD = 1000

export const stack = shallowReactive<Page[]>([])
/** True while a page's code takes long to load. */
export const opening = shallowRef(false)
/** True when the page that opens slides in from the side, or the one that closes slides out. */
export const sliding = shallowRef(false)

let source: PageSource
let base = ''
let here: Place = { id: '', depth: 0, index: 0, floor: 0 }
let pageCount = 0
/** Tells the pages of this start of the client from those of earlier ones. */
const startId = Date.now().toString(36)

export const topPage = (): Page | undefined => stack.at(-1)

/** Opens a page above the present one. */
export function navigateTo(url: string): Promise<void> {
  return openOnce('navigateTo', url, page => {
    const below = topPage()
    slide(page, below)
    if (below) hide(below)
    push(page, page.depth)
    settle(page)
  })
}

/** Opens a page in place of the present one, or of the `count` topmost ones. */
export function replacePage(url: string, count = 1): Promise<void> {
  return openOnce('replacePage', url, async page => {
    sliding.value = false
    const lowest = stack.at(-count) ?? stack[0]
    const depth = count > 1 && lowest ? lowest.depth : here.depth
    unload(Math.min(count, stack.length))
    push(page, depth)
    await travelTo(page)
  })
}

/** Closes every page and opens this one. */
export function reLaunch(url: string): Promise<void> {
  return openOnce('reLaunch', url, async page => {
    sliding.value = false
    unload(stack.length)
    push(page, 0)
    await travelTo(page)
  })
}

/** Goes back `delta` pages, at most to the first. A page that was still loading at the call, and has opened since, stays. */
export function navigateBack(delta = 1, from: BackSource = 'navigateBack'): Promise<void> {
  const asking = topPage()
  return inTurn(async () => {
    if (topPage() !== asking) throw new ShellFailure('navigateBack:fail cancel', { cancelled: true })
    const count = Math.min(delta, stack.length - 1)
    if (count < 1) throw new ShellFailure('navigateBack:fail no page below')
    if (stays(from)) throw new ShellFailure('navigateBack:fail prevented')
    const left = topPage()
    unload(count)
    const page = topPage()!
    slide(left, page)
    show(page)
    await travelTo(page)
  })
}

/** The member's own step back, by a button on the screen: it does what the phone's back key does. */
async function stepBack(): Promise<void> {
  if (loading) callOff('back')
  else await navigateBack(1, 'backbutton')
}

/** Leads out of a page to the one below, or else out of one that was opened on its own. */
export function wayOut(page: Page): { name: 'back' | 'home', go: () => void } | undefined {
  if (stack.indexOf(page) > 0) return { name: 'back', go: () => void stepBack().catch(() => {}) }
  const go = source.wayOut(page.route)
  return go && { name: 'home', go }
}

export function stopPullDownRefresh(): void {
  for (const page of stack) page.refreshing = false
}

/** Whether the server answers. If it does and a page's code still doesn't arrive, a newer client has replaced this one. */
export const serverAnswers = () => fetch(`${base}/`, { method: 'HEAD', cache: 'no-store' }).then(({ ok }) => ok, () => false)

/** Fetches a page's code before the page is wanted. */
export const prepare = scriptable('prepare', (url: string) => void source.load(parseAddress(url).route).catch(() => {}))

/** Gives a page the query with which it opens when it is loaded anew. */
export function changeQuery(page: Page, query: Page['query']): void {
  Object.assign(page, { query })
  if (history.state?.id === page.id) history.replaceState(history.state, '', addressOf(page))
}

/** Lets the browser load the client anew, at this page. */
export const loadAnew = (url: string) => location.assign(base + formatAddress(parseAddress(url)))

/** Tells the top page that the client comes to the foreground or leaves it, or that what it shows is out of date. */
export function tellTopPage(event: 'show' | 'hide'): void {
  const page = topPage()
  if (!page?.shown) return
  runEach(page.listeners[event])
}

/**
 * Takes over the history and opens the first page: the entry page at the bare address, else the page
 * of the link, for which `ready` is awaited while its code already loads.
 */
export async function startStack(pageSource: PageSource, entry: string, ready: Promise<unknown>, basePath: string, route: (url: string) => string) {
  source = pageSource
  base = basePath.replace(/\/$/, '')
  here.index = history.length - 1
  if (isPlace(history.state)) here = { ...here, ...history.state }
  else history.replaceState(here, '')
  window.addEventListener('popstate', arrive)
  window.addEventListener('keydown', event => {
    if (event.key === 'Escape' && !isForComposing(event)) stepBackOver(topPage())
  })
  // The first page may be alone again, such as after a login that it has opened.
  watch([topPage, () => layersOver(topPage()).length], guardFirstPage)

  const link = route(addressAt(here))
  const { route: wanted, query } = parseAddress(link)
  const linked = wanted !== entry && source.style(wanted) !== undefined
  void source.load(linked ? wanted : entry, query).catch(() => {})
  if (linked) await ready
  await openFirst(linked ? link : entry)
}

/**
 * Opens the first page, unless the start has already opened one, such as the notice of a closed shop. A member who goes back before
 * it opens, as after a reload, gets the page below instead.
 */
async function openFirst(url: string): Promise<void> {
  for (await allTurns(); !stack.length; await allTurns()) {
    await replacePage(url).catch(failure => {
      if (!(failure instanceof ShellFailure && failure.cancelled)) throw failure
    })
  }
}

let tail: Promise<unknown> = Promise.resolve()

/** One change of the stack after the other: the browser moves through its history in its own time. */
function inTurn<Result>(operation: () => Promise<Result>): Promise<Result> {
  const result = tail.then(operation)
  tail = result.catch(() => {})
  return result
}

/** Waits until nothing is left to change. */
async function allTurns(): Promise<void> {
  for (let last; last !== tail; await last) last = tail
}

/** The member's wait for pages that were asked for. It ends with a step back, or when a tab is tapped. */
class Patience {
  endedBy?: 'back' | 'tab'
  private tell!: () => void
  readonly ended = new Promise<undefined>(resolve => (this.tell = () => resolve(undefined)))

  end(by: 'back' | 'tab'): void {
    this.endedBy = by
    this.tell()
  }
}
let patience = new Patience()

/** The page that was asked for last, until it is open. */
let underWay: { wish: string, result?: Promise<void> } | undefined
/** True while the stack waits for a page's code. */
let loading = false

/** Ends the wait for all pages that are still to open. They don't open any more. */
function callOff(by: 'back' | 'tab'): void {
  patience.end(by)
  patience = new Patience()
  underWay = undefined
}

/** Opens a page once, however often it is tapped while its code still loads. */
function openOnce(operation: string, url: string, place: (page: Page) => void | Promise<void>): Promise<void> {
  const wish = `${operation} ${url}`
  if (underWay?.result && underWay.wish === wish) return underWay.result
  if (source.isTab(parseAddress(url).route)) callOff('tab')
  const asked = patience
  const mine: typeof underWay = underWay = { wish }
  return mine.result = inTurn(async () => {
    const page = asked.endedBy ? undefined : await create(operation, url, asked, operation === 'navigateTo')
    if (page) {
      await place(page)
      await nextTick()
    } else if (asked.endedBy === 'back') throw new ShellFailure(`${operation}:fail cancel`, { cancelled: true })
  }).finally(() => {
    if (underWay === mine) underWay = undefined
  })
}

/**
 * Makes a page as soon as its code is there; undefined when the wait was called off. A page above the present one gets its place in
 * the browser's history at once: a step back on an iPhone passes over places that were added long after the last tap.
 */
async function create(operation: string, url: string, { ended }: Patience, isAbove = false): Promise<Page | undefined> {
  const { route, query } = parseAddress(url)
  const style = source.style(route)
  if (!style) throw new ShellFailure(`${operation}:fail page "${route}" is not found`)
  const wanted = { id: `${startId}-${++pageCount}`, route, query, depth: here.depth + 1 }
  const below = here
  if (isAbove) addPlace(wanted, formatAddress(wanted))
  const indicator = setTimeout(() => (opening.value = true), 300)
  loading = true
  let component: Component | undefined
  try {
    component = await Promise.race([ended, source.load(route).catch(failAfterReload)])
  } catch (cause) {
    throw new PageUnreachable(`${operation}:fail page "${route}" can't be loaded`, { cause })
  } finally {
    loading = false
    clearTimeout(indicator)
    opening.value = false
    if (isAbove && !component) await removePlace(wanted.id, below)
  }
  return component && reactive<Page>({
    ...wanted, style, component: markRaw(component), listeners: markRaw(listeners()),
    title: style.title, shown: false, scrollTop: 0, refreshing: false,
  }) as Page
}

/**
 * Passes a failure on once it is clear that no reload has caused it. When the client is loaded anew, an iPhone drops the files that
 * are on their way, and a step through the history would then spoil the reload.
 */
async function failAfterReload(cause: unknown): Promise<never> {
  if (stack.length) {
    await serverAnswers()
    await new Promise(resolve => setTimeout(resolve, RELOAD_LEAD))
  }
  throw cause
}

function push(page: Page, depth: number): void {
  page.depth = depth
  page.shown = true
  stack.push(page)
}

function show(page: Page): void {
  page.shown = true
  runEach(page.listeners.show)
}

/** Decides whether pages slide: not between tabs. */
function slide(upper?: Page, lower?: Page): void {
  const amongTabs = upper && lower && source.isTab(upper.route) && source.isTab(lower.route)
  sliding.value = Boolean(lower) && !amongTabs
}

/** Also ends the loading message: the next page doesn't wait for the work of this one. */
function hide(page: Page, event: 'hide' | 'unload' = 'hide'): void {
  page.shown = false
  hideLoading()
  runEach(page.listeners[event])
}

function unload(count: number): void {
  for (let left = count; left > 0; left--) {
    hide(topPage()!, 'unload')
    stack.pop()
  }
}

function stays(from: BackSource): boolean {
  if (from === 'backbutton' && stepBackOver(topPage())) return true
  return [...topPage()?.listeners.backPress ?? []].map(run => run({ from })).includes(true)
}

function addPlace({ id, depth }: Pick<Page, 'id' | 'depth'>, awaited?: string): void {
  history.pushState(null, '')
  const late = navigator.userActivation?.isActive === false
  here = { id, depth, index: history.length - 1, floor: Math.max(here.floor, depth - history.length + 1), late }
  history.replaceState({ ...here, awaited }, '')
}

/** Leaves the place of a page that won't open, unless a step back has done so. */
async function removePlace(id: string, below: Place): Promise<void> {
  if (history.state?.id === id) await travel(-1)
  here = { ...below, floor: here.floor }
  renewAddress()
}

/** Renews the top page's address: its query may have changed while the browser was at another place. */
function renewAddress(): void {
  const page = topPage()
  if (page) changeQuery(page, page.query)
}

function settle(page: Page): void {
  here = { id: page.id, depth: page.depth, index: here.index, floor: here.floor, late: here.late }
  history.replaceState(here, '', addressOf(page))
}

/** Moves the browser to the place of a page, or as near as it still can, and puts the page's address there. */
async function travelTo(page: Page): Promise<void> {
  page.depth = Math.max(page.depth, here.floor)
  await travel(page.depth - browserDepth())
  // Also for a page that was here before: its query may have changed meanwhile.
  settle(page)
  keepWayBack(page)
}

/** The browser forgets its oldest places. While pages lie below, a step back must still lead to them. */
function keepWayBack(page: Page): void {
  const below = stack[stack.indexOf(page) - 1]
  if (!below || page.depth > here.floor) return
  below.depth = here.floor
  settle(below)
  page.depth = here.floor + 1
  addPlace(page)
  settle(page)
}

/** Undoes a step of the member, who may have taken another one meanwhile. */
async function returnTo({ depth }: Place): Promise<void> {
  for (let tries = 0; browserDepth() !== depth && tries < 3; tries++) await travel(depth - browserDepth())
}

let arrived: (() => void) | undefined

function travel(steps: number): Promise<void> {
  if (!steps && !frames.length) return Promise.resolve()
  return new Promise(resolve => {
    const end = () => {
      clearTimeout(limit)
      arrived = undefined
      if (isPlace(history.state)) here = { ...history.state, floor: here.floor }
      resolve()
    }
    const limit = setTimeout(end, IGNORED_AFTER)
    arrived = end
    moveBrowser(steps)
  })
}

/**
 * Moves the browser through its history. Pages that an iframe has opened are places there, too, and only a new last place tells how
 * many lie behind. A step forward, which undoes one back, adds none: the new place would delete the one to which it leads.
 */
function moveBrowser(steps: number): void {
  if (steps <= 0 && frames.length) {
    const { index } = isPlace(history.state) ? history.state : here
    history.pushState(history.state, '')
    // Of a full history the oldest places are gone, and all others have moved up.
    steps += Math.min(-1, index - history.length + 1)
  }
  history.go(steps)
}

/** Follows a move of the browser, which is the stack's own or the member's step back or forward. */
function arrive({ state, hasUAVisualTransition }: PopStateEvent): void {
  if (arrived) return arrived()
  if (!isPlace(state)) return
  // The page below was passed over: the browser goes on to it, and this is called again.
  if (here.late && state.depth < here.depth - 1) return history.go(here.depth - 1 - state.depth)
  // A page that is to replace the present one has no place yet, so the step has led away from the present page.
  const isUndone = loading && here.id === topPage()?.id
  callOff('back')
  const asked = patience
  void inTurn(async () => {
    const from = here
    if (isUndone) return returnTo(from)
    here = { ...state, floor: from.floor }
    // A busy browser may reach the place of the top page only after `travel` has stopped waiting for it.
    if (state.depth === from.depth && state.id !== from.id && stack.length) return settle(topPage()!)
    const back = state.depth < from.depth
    if (back && stays('backbutton')) return returnTo(from)
    if (back && state.exit && stack.length === 1) return leave()

    const known = stack.findIndex(page => page.id === state.id)
    if (known >= 0) {
      const above = stack.length - 1 - known
      if (!above) return
      const left = topPage()!
      unload(above)
      const page = topPage()!
      slide(left, hasUAVisualTransition === false ? page : undefined)
      show(page)
      renewAddress()
      return keepWayBack(page)
    }
    const page = await create('navigateTo', addressAt(state), asked).catch(() => undefined)
    if (!page) {
      if (history.state?.id === state.id) return returnTo(from)
      // The member has gone on, and that step is dealt with next.
      here = from
      return
    }
    const closed = stack.filter(open => open.depth >= state.depth).length
    sliding.value = false
    unload(closed)
    if (!closed && topPage()) hide(topPage()!)
    push(page, state.depth)
    settle(page)
  })
}

/**
 * Gives the first page a second place in the history, above its own, if it listens for steps back or a layer lies over it.
 * The browser tells only of steps back that stay within the client.
 */
export function guardFirstPage(): void {
  void inTurn(async () => {
    const page = topPage()
    if (stack.length !== 1 || here.depth > here.floor || !(page!.listeners.backPress.size || layersOver(page).length)) return
    history.replaceState({ ...here, exit: true }, '')
    page!.depth = here.depth + 1
    addPlace(page!)
  })
}

/** Goes on to what the browser showed before the client. Where that is nothing, the next step back closes the client. */
async function leave(): Promise<void> {
  await travel(-1)
  const page = topPage()!
  page.depth = here.depth
  settle(page)
}

/** The depth of the browser's present place. The member may have moved since the last change of the stack. */
const browserDepth = () => isPlace(history.state) ? history.state.depth : here.depth

const addressOf = (page: Page) => base + formatAddress(page)
const addressAt = ({ awaited }: Place) => awaited ?? location.pathname.slice(base.length) + location.search

function isPlace(state: unknown): state is Place {
  return typeof state === 'object' && state !== null && 'depth' in state && 'id' in state
}
