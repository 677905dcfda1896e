/** Gives the client in a tab what a browser would: timers, history, storage, network and so on, all by the clock of the walk. */
import type { Window } from 'happy-dom'
import type { Browser, Tab } from './browser'
import { after, callOff, clock } from './clock'

export const ORIGIN = 'https://shop.example'

/** Sets a timer of the client. */
type Later = (run: () => void, wait?: number) => ReturnType<typeof after>

/** One run of the client in a tab, from a load of the page to the next. */
export interface Life {
  window: Window
  ended: boolean
  /** All that was due while the browser kept the page in the background. Undefined while the page is open. */
  missed?: (() => void)[]
}

/** Runs something in the client. Waits while the browser keeps the page in the background, and drops it once the client has ended. */
export function within(life: Life, run: () => void): void {
  if (life.missed) life.missed.push(run)
  else if (!life.ended) run()
}

export function globalsOf(tab: Tab, life: Life) {
  const { browser } = tab
  const { outside } = browser
  const later: Later = (run, wait = 0) => after(wait, () => within(life, () => {
    try {
      run()
    } catch (fault) {
      outside.fail(fault)
    }
  }))
  /** Passes an answer from outside on to the client, if that still runs. */
  const passedOn = <Answer>(asked: Promise<Answer>) => new Promise<Answer>((resolve, reject) => {
    asked.then(answer => within(life, () => resolve(answer)), failure => within(life, () => reject(failure)))
  })
  return {
    ...timers(later),
    history: historyOf(tab, later),
    location: locationOf(tab, later),
    localStorage: {
      getItem: (key: string) => browser.stored.get(key) ?? null,
      setItem: (key: string, value: string) => browser.store(tab, key, value),
      removeItem: (key: string) => browser.store(tab, key),
    },
    fetch: (url: string, init?: RequestInit) => passedOn(outside.fetch(tab, url, init)),
    tavrinPhone: { requestPayment: (request: { package: string }) => passedOn(outside.requestPayment(tab, request)) },
    console: { ...console, info() {}, log() {}, warn() {}, error: outside.fail },
    Date: dateOf(browser),
    performance: { now: () => clock.time },
    // Every media query holds, also the one for less motion. So no walk waits for animations.
    matchMedia: () => ({ matches: true, addEventListener() {}, removeEventListener() {} }),
    getComputedStyle: () => ({ getPropertyValue: () => '' }),
    IntersectionObserver: Idle, ResizeObserver: Idle, WebSocket: Idle,
  }
}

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

/** The client's `Date`, by the phone's clock. */
const dateOf = (browser: Browser) => class extends Date {
  constructor(...told: unknown[]) {
    super(...(told.length ? told : [clock.time + browser.ahead]) as [number])
  }

  static override now = () => clock.time + browser.ahead
}

function historyOf(tab: Tab, later: Later) {
  const here = () => tab.entries[tab.position]!
  const entryWith = (state: unknown, url = tab.url) => ({ ...here(), url, state: structuredClone(state) })
  const go = (steps = 0) => later(() => tab.go(steps), 5)
  return {
    get length() { return tab.entries.length },
    get state() { return here().state },
    pushState(state: unknown, _: string, url?: string) {
      const entry = entryWith(state, url)
      tab.entries = [...tab.entries.slice(0, ++tab.position), entry]
    },
    replaceState(state: unknown, _: string, url?: string) {
      tab.entries = tab.entries.with(tab.position, entryWith(state, url))
    },
    go, back: () => go(-1), forward: () => go(1),
  }
}

function locationOf(tab: Tab, later: Later) {
  const url = () => new URL(ORIGIN + tab.url)
  return {
    get pathname() { return url().pathname },
    get search() { return url().search },
    get href() { return url().href },
    protocol: 'https:', origin: ORIGIN, host: 'shop.example', hostname: 'shop.example', hash: '',
    reload: () => void later(() => tab.load()),
    assign: (address: string) => void later(() => tab.visit(address)),
  }
}

/** Observers and sockets that never report anything. */
class Idle {
  observe() {}
  unobserve() {}
  disconnect() {}
  close() {}
}
