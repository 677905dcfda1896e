/** The browser on the member's phone. Each tab runs a client of its own and has its own history. All tabs share what is stored. */
import { Window } from 'happy-dom'
import { after } from './clock'
import type { Start } from './client'
import type { Consents } from './rules'
import { globalsOf, ORIGIN, within, type Life } from './window'

/** All that the client reaches outside the browser. */
interface Outside {
  fetch(tab: Tab, url: string, init?: RequestInit): Promise<Pick<Response, 'status' | 'text'>>
  requestPayment(tab: Tab, request: { package: string }): Promise<unknown>
  /** Reports an error in the client. */
  fail(...words: unknown[]): void
}

/** An entry of a tab's history. The client itself steps between entries of one `document`. A step to another document loads the client anew. */
export interface Entry { url: string, state: unknown, document: number }

const home: Entry = { url: '/pages_tool/index/index', state: null, document: 0 }

export class Browser {
  readonly tabs: Tab[] = []
  readonly stored = new Map<string, string>()
  front!: Tab
  online = true
  /** Whether the browser keeps pages that were left, as phones do: a step back then shows them as they were, without a load. */
  keepsPages = false
  /** Milliseconds by which the phone's clock is ahead of the shop's. */
  ahead = 0

  constructor(readonly start: Start, readonly outside: Outside) {}

  open(entries = [home]): void {
    const tab = new Tab(this, entries)
    this.tabs.push(tab)
    if (this.front) this.turnTo(tab)
    this.front = tab
    tab.load()
  }

  duplicate(): void {
    const { entries, position, purchase } = this.front
    this.open(entries.slice(0, position + 1))
    this.front.purchase = purchase
  }

  turnTo(tab: Tab): void {
    const before = this.front
    this.front = tab
    for (const { window, tell } of [before, tab]) tell(window?.document, 'visibilitychange')
  }

  setOnline(online: boolean): void {
    this.online = online
    for (const { window, tell } of this.tabs) tell(window, online ? 'online' : 'offline')
  }

  /** Stores a value, or removes it. Other tabs get an event, but only if the value changes. */
  store(from: Tab, key: string, value?: string): void {
    if (this.stored.get(key) === value) return
    if (value === undefined) this.stored.delete(key)
    else this.stored.set(key, value)
    for (const tab of this.tabs) if (tab !== from) after(0, () => tab.tell(tab.window, 'storage', { key }))
  }

  close(): void {
    for (const tab of this.tabs) tab.end()
  }
}

export class Tab {
  /** The index of the present entry. */
  position: number
  /** The last taps by which the member has ordered and paid in this tab. */
  consents: Consents = {}
  /** The number of the purchase that was last begun in this tab. */
  purchase = 0
  private life?: Life
  /** Pages that the browser keeps, by their documents, and the position at which each was left. */
  private readonly kept = new Map<number, { life: Life, position: number }>()

  constructor(readonly browser: Browser, public entries: Entry[]) {
    this.position = entries.length - 1
  }

  get window() { return this.life?.window as Window }
  get url() { return this.entries[this.position]!.url }
  get isHome() { return this.url === home.url }
  /** The page that the tab shows. After a reload the same path is another page, since its window is new. */
  get page() { return { path: this.url.split('?')[0]!, window: this.window } }

  load(): void {
    if (this.life) end(this.life)
    const { browser } = this
    const life: Life = this.life = { window: new Window({ url: ORIGIN + this.url }), ended: false }
    const { document, navigator } = life.window
    document.body.append(Object.assign(document.createElement('div'), { id: 'app' }))
    Object.defineProperty(document, 'hidden', { get: () => this !== browser.front || life.missed !== undefined })
    Object.defineProperty(navigator, 'onLine', { get: () => browser.online })
    browser.start(life.window, globalsOf(this, life))
  }

  /** Another document takes the place of this one. The browser may keep it for a step back. */
  private leave(): void {
    if (!this.browser.keepsPages) return
    const life = this.life!
    this.tell(life.window, 'pagehide', { persisted: true })
    life.missed = []
    this.kept.set(this.entries[this.position]!.document, { life, position: this.position })
    this.life = undefined
  }

  /** Opens an address as a link does: in a new document. */
  visit(url = home.url): void {
    this.leave()
    const document = 1 + Math.max(...this.entries.map(({ document }) => document))
    this.entries = [...this.entries.slice(0, ++this.position), { url, state: null, document }]
    this.load()
  }

  /** Goes through the history. */
  go(steps: number): void {
    const [from, to] = [this.entries[this.position]!, this.entries[this.position + steps]]
    if (!to) return
    if (to.document !== from.document) this.leave()
    this.position += steps
    if (to.document === from.document) this.tell(this.window, 'popstate', { state: to.state })
    else if (this.kept.has(to.document)) this.wake(to)
    else this.load()
  }

  /** Shows a page that the browser has kept. */
  private wake({ document, state }: Entry): void {
    const { life, position } = this.kept.get(document)!
    this.kept.delete(document)
    this.life = life
    const { window, missed = [] } = life
    life.missed = undefined
    this.tell(window.document, 'visibilitychange')
    this.tell(window, 'pageshow', { persisted: true })
    if (position !== this.position) this.tell(window, 'popstate', { state })
    for (const run of missed) within(life, run)
  }

  /** The member closes the client and opens it again. */
  restart(): void {
    this.end()
    this.entries = [home]
    this.position = 0
    this.load()
  }

  end(): void {
    for (const { life } of this.kept.values()) end(life)
    this.kept.clear()
    end(this.life!)
  }

  /** Sends an event to the client, if that still runs. */
  readonly tell = (target: object | undefined, event: string, record: object = {}): void => {
    if (this.life && !this.life.ended) (target as EventTarget).dispatchEvent(Object.assign(new this.window.Event(event), record) as unknown as Event)
  }
}

/** Ends a run of the client. Its window has to be closed, or its memory is never freed. */
function end(life: Life): void {
  if (life.ended) return
  life.ended = true
  void life.window.happyDOM.close()
}
