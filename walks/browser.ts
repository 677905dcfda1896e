/** The member's browser. Each tab runs the client by itself; its places in the history outlast a reload, and what is stored belongs to all tabs. */
import { Window } from 'happy-dom'
import { after } from './clock'
import type { Start } from './client'
import type { Consents } from './rules'
import { globalsOf, ORIGIN } from './window'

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
  window!: Window
  /** By what the member has last ordered and paid here, and which of his purchases this is. */
  consents: Consents = {}
  purchase = 0
  /** A client that was closed or loaded anew does nothing more. */
  private life = { ended: true }

  constructor(readonly browser: Browser, public places: Place[]) {
    this.place = places.length - 1
  }

  get url() { return this.places[this.place]!.url }
  get isHome() { return this.url === home.url }
  /** Where he is, for as long as the client isn't loaded anew. */
  get page() { return { path: this.url.split('?')[0]!, window: this.window } }

  load(): void {
    this.end()
    const { browser } = this
    const life = this.life = { ended: false }
    this.window = new Window({ url: ORIGIN + this.url })
    const { document, navigator } = this.window
    document.body.append(Object.assign(document.createElement('div'), { id: 'app' }))
    Object.defineProperty(document, 'hidden', { get: () => this !== browser.front })
    Object.defineProperty(navigator, 'onLine', { get: () => browser.online })
    browser.start(this.window, globalsOf(this, life))
  }

  /** What a window holds goes only when it is closed. */
  end(): void {
    this.life.ended = true
    void this.window?.happyDOM.close()
  }

  visit(url: string): void {
    this.places = [...this.places.slice(0, ++this.place), { url, state: null, start: this.places.length }]
    this.load()
  }

  /** The member closes the client and opens it again. */
  restart(): void {
    this.places = [home]
    this.place = 0
    this.load()
  }

  readonly tell = (target: object | undefined, event: string, record: object = {}): void => {
    if (!this.life.ended) (target as EventTarget).dispatchEvent(Object.assign(new this.window.Event(event), record) as unknown as Event)
  }
}
