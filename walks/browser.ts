/** The member's browser. Each tab runs the client by itself; its places in the history outlast a reload, and what is stored belongs to all tabs. */
import { Window } from 'happy-dom'
import { after } from './clock'
import type { Start } from './client'
import type { Consents } from './rules'
import { globalsOf, ORIGIN, within, type Life } from './window'

export interface Outside {
  fetch(tab: Tab, url: string, init?: RequestInit): Promise<Pick<Response, 'status' | 'text'>>
  requestPayment(tab: Tab, request: { package: string }): Promise<unknown>
  /** The client has a fault. */
  fail(...words: unknown[]): void
}

/** A step to a place with another `start` loads the client anew; one within the same is left to the client. */
export interface Place { url: string, state: unknown, start: number }

const home: Place = { url: '/pages_tool/index/index', state: null, start: 0 }

export class Browser {
  readonly tabs: Tab[] = []
  readonly stored = new Map<string, string>()
  front!: Tab
  online = true
  /** A step back to another client finds it as it was left. Otherwise it is loaded anew. */
  keepsPages = false
  /** Milliseconds by which the phone's clock is ahead of the shop's. */
  ahead = 0

  constructor(readonly start: Start, readonly outside: Outside) {}

  open(places = [home]): void {
    const tab = new Tab(this, places)
    this.tabs.push(tab)
    if (this.front) this.turnTo(tab)
    this.front = tab
    tab.load()
  }

  duplicate(): void {
    const { places, place, purchase } = this.front
    this.open(places.slice(0, place + 1))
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

  /** Other tabs only hear of it when it changes anything. */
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
  place: number
  /** The taps by which the member has last ordered and paid here, and the number of the present purchase. */
  consents: Consents = {}
  purchase = 0
  private life?: Life
  /** Clients that the browser keeps, by the start of their places, and where each was left. */
  private readonly kept = new Map<number, { life: Life, place: number }>()

  constructor(readonly browser: Browser, public places: Place[]) {
    this.place = places.length - 1
  }

  get window() { return this.life?.window as Window }
  get url() { return this.places[this.place]!.url }
  get isHome() { return this.url === home.url }
  /** The page that the tab shows, for as long as the client isn't loaded anew. */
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

  /** Another page takes the client's place. */
  private leave(): void {
    if (!this.browser.keepsPages) return
    const life = this.life!
    this.tell(life.window, 'pagehide', { persisted: true })
    life.missed = []
    this.kept.set(this.places[this.place]!.start, { life, place: this.place })
    this.life = undefined
  }

  visit(url = home.url): void {
    this.leave()
    const start = 1 + Math.max(...this.places.map(({ start }) => start))
    this.places = [...this.places.slice(0, ++this.place), { url, state: null, start }]
    this.load()
  }

  /** Goes through the history. */
  go(steps: number): void {
    const [from, to] = [this.places[this.place]!, this.places[this.place + steps]]
    if (!to) return
    if (to.start !== from.start) this.leave()
    this.place += steps
    if (to.start === from.start) this.tell(this.window, 'popstate', { state: to.state })
    else if (this.kept.has(to.start)) this.wake(to)
    else this.load()
  }

  private wake({ start, state }: Place): void {
    const { life, place } = this.kept.get(start)!
    this.kept.delete(start)
    this.life = life
    const { window, missed = [] } = life
    life.missed = undefined
    this.tell(window.document, 'visibilitychange')
    this.tell(window, 'pageshow', { persisted: true })
    if (place !== this.place) this.tell(window, 'popstate', { state })
    for (const run of missed) within(life, run)
  }

  /** The member closes the client and opens it again. */
  restart(): void {
    this.end()
    this.places = [home]
    this.place = 0
    this.load()
  }

  end(): void {
    for (const { life } of this.kept.values()) end(life)
    this.kept.clear()
    end(this.life!)
  }

  readonly tell = (target: object | undefined, event: string, record: object = {}): void => {
    if (this.life && !this.life.ended) (target as EventTarget).dispatchEvent(Object.assign(new this.window.Event(event), record) as unknown as Event)
  }
}

/** A client that was closed or loaded anew does nothing more. What its window holds goes only when that is closed. */
function end(life: Life): void {
  if (life.ended) return
  life.ended = true
  void life.window.happyDOM.close()
}
