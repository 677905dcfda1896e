/** The member's browser. Each tab runs the client by itself; its places in the history outlast a reload, and what is stored belongs to all. */
import vm from 'node:vm'
import { Window } from 'happy-dom'
import { after, callOff, clock } from './clock'
import type { Consents } from './rules'

export interface Outside {
  fetch(tab: Tab, url: string, init?: RequestInit): Promise<Pick<Response, 'status' | 'text'>>
  requestPayment(tab: Tab, request: { package: string }): Promise<unknown>
  /** The client has a fault. */
  fail(...words: unknown[]): void
}

const ORIGIN = 'https://shop.example'
const HOME = '/pages_tool/index/index'

export class Browser {
  tabs: Tab[] = []
  front!: Tab
  online = true
  readonly stored = new Map<string, string>()

  constructor(readonly start: Start, readonly outside: Outside) {}

  open(places: Place[] = [{ url: HOME, state: null }]): void {
    const tab = new Tab(this, structuredClone(places))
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
    for (const turned of [before, tab]) turned.tell(turned.window?.document, 'visibilitychange')
  }

  setOnline(online: boolean): void {
    this.online = online
    for (const tab of this.tabs) tab.tell(tab.window, online ? 'online' : 'offline')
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

interface Place { url: string, state: unknown }

export class Tab {
  place: number
  window!: Window
  /** A client that was closed or loaded anew does nothing more. */
  private life = { ended: true }
  /** By what the member has last ordered and paid here, and which of his purchases this is. */
  consents: Consents = {}
  purchase = 0

  constructor(readonly browser: Browser, public places: Place[]) {
    this.place = places.length - 1
  }

  get url() { return this.places[this.place]!.url }
  get isHome() { return this.url === HOME }
  get page() { return { path: this.url.split('?')[0]!, window: this.window } }

  end(): void {
    this.life.ended = true
  }

  visit(url: string): void {
    this.places.splice(++this.place, Infinity, { url, state: null })
    this.load()
  }

  /** The member closes the client and opens it again. */
  begin(): void {
    this.places = [{ url: HOME, state: null }]
    this.place = 0
    this.load()
  }

  goBack(): void {
    this.window.history.back()
  }

  tell(target: object | undefined, event: string, record: object = {}): void {
    if (!this.life.ended) (target as unknown as EventTarget).dispatchEvent(Object.assign(new this.window.Event(event), record) as unknown as Event)
  }

  load(): void {
    this.end()
    const life = this.life = { ended: false }
    this.window = new Window({ url: ORIGIN + this.url })
    const later = (run: () => void, wait?: number) => after(wait ?? 0, () => {
      if (life.ended) return
      try {
        run()
      } catch (fault) {
        this.browser.outside.fail(fault)
      }
    })
    this.window.document.body.innerHTML = '<div id="app"></div>'
    Object.defineProperty(this.window.document, 'hidden', { get: () => this !== this.browser.front })
    Object.defineProperty(this.window.navigator, 'onLine', { get: () => this.browser.online })
    this.browser.start(this.window, { ...this.services(life), ...timers(later), history: this.history(later), location: this.location(later) })
  }

  private services(life: { ended: boolean }) {
    const { browser } = this
    /** Of what was asked for, nobody hears whose client has ended. */
    const heard = <Answer>(asked: Promise<Answer>) => new Promise<Answer>((resolve, reject) => {
      asked.then(answer => life.ended || resolve(answer), failure => life.ended || reject(failure))
    })
    return {
      localStorage: {
        getItem: (key: string) => browser.stored.get(key) ?? null,
        setItem: (key: string, value: string) => browser.store(this, key, value),
        removeItem: (key: string) => browser.store(this, key),
      },
      fetch: (url: string, init?: RequestInit) => heard(browser.outside.fetch(this, url, init)),
      tavrinPhone: { requestPayment: (request: { package: string }) => heard(browser.outside.requestPayment(this, request)) },
      console: { ...console, info() {}, log() {}, warn() {}, error: browser.outside.fail },
      performance: { now: () => clock.time },
      // Such a phone is asked to keep still, and nobody waits for what moves.
      matchMedia: () => ({ matches: true, addEventListener() {}, removeEventListener() {} }),
      getComputedStyle: () => ({ getPropertyValue: () => '' }),
      IntersectionObserver: Unused, ResizeObserver: Unused, WebSocket: Unused,
    }
  }

  private history(later: Later) {
    const place = (state: unknown, url?: string): Place => ({ url: url ?? this.url, state: structuredClone(state) })
    const read = { length: () => this.places.length, state: () => this.places[this.place]!.state }
    const go = (steps = 0) => later(() => {
      if (!this.places[this.place + steps]) return
      this.place += steps
      this.tell(this.window, 'popstate', { state: read.state() })
    }, 5)
    return {
      get length() { return read.length() },
      get state() { return read.state() },
      pushState: (state: unknown, _: string, url?: string) => {
        const next = place(state, url)
        this.places.splice(++this.place, Infinity, next)
      },
      replaceState: (state: unknown, _: string, url?: string) => void (this.places[this.place] = place(state, url)),
      go, back: () => go(-1),
    }
  }

  private location(later: Later) {
    const url = () => new URL(ORIGIN + this.url)
    return {
      get pathname() { return url().pathname },
      get search() { return url().search },
      get href() { return url().href },
      protocol: 'https:', origin: ORIGIN, host: 'shop.example', hostname: 'shop.example', hash: '',
      reload: () => void later(() => this.load()),
      assign: (address: string) => void later(() => this.visit(address)),
    }
  }
}

type Later = (run: () => void, wait?: number) => ReturnType<typeof after>

function timers(later: Later) {
  const repeat = (run: () => void, wait: number) => {
    const timer = { next: later(turn, wait) }
    function turn() {
      timer.next = later(turn, wait)
      run()
    }
    return timer
  }
  return {
    setTimeout: (run: (...given: unknown[]) => void, wait?: number, ...given: unknown[]) => later(() => run(...given), wait),
    clearTimeout: callOff,
    setInterval: repeat,
    clearInterval: (timer?: ReturnType<typeof repeat>) => timer && callOff(timer.next),
    requestAnimationFrame: (run: (time: number) => void) => later(() => run(clock.time), 16),
    cancelAnimationFrame: callOff,
  }
}

class Unused {
  observe() {}
  unobserve() {}
  disconnect() {}
  close() {}
}

/** Runs the client in a window; `services` take the place of the window's own. */
export type Start = (window: Window, services: Record<string, unknown>) => void

const language = new Set<string>(vm.runInNewContext('Object.getOwnPropertyNames(globalThis)'))
for (const name of ['globalThis', 'console']) language.delete(name)

/** The client's code finds in each window what browsers give to a page, as far as it names it. */
export function starter(code: string): Start {
  const named = [...new Set(code.match(/\b[a-zA-Z]\w*\b/g))].filter(name => !language.has(name))
  let names: string[] | undefined
  let run: (...values: unknown[]) => void
  return (window, services) => {
    const globals = window as unknown as Record<string, unknown>
    for (const [name, value] of Object.entries({ ...services, globalThis: window })) {
      Object.defineProperty(window, name, { value, configurable: true, writable: true })
    }
    names ??= named.filter(name => name in globals)
    run ??= new Function(...names, code) as typeof run
    run(...names.map(name => {
      const value = globals[name]
      return typeof value === 'function' && !value.prototype ? value.bind(window) : value
    }))
  }
}
