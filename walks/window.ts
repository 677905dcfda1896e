/** The browser's services for the client in a tab, as far as they matter to a walk. */
import type { Window } from 'happy-dom'
import type { Browser, Tab } from './browser'
import { after, callOff, clock } from './clock'

export const ORIGIN = 'https://shop.example'

type Later = (run: () => void, wait?: number) => ReturnType<typeof after>

/** One run of the client in a tab. */
export interface Life {
  window: Window
  ended: boolean
  /** While the browser keeps a page that the member has left: all that has happened meanwhile. */
  missed?: (() => void)[]
}

/** Runs something in the client: never once that has ended, and later while the browser keeps it. */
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
  /** A client that has ended hears no answer any more. */
  const heard = <Answer>(asked: Promise<Answer>) => new Promise<Answer>((resolve, reject) => {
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
    fetch: (url: string, init?: RequestInit) => heard(outside.fetch(tab, url, init)),
    tavrinPhone: { requestPayment: (request: { package: string }) => heard(outside.requestPayment(tab, request)) },
    console: { ...console, info() {}, log() {}, warn() {}, error: outside.fail },
    Date: dateOf(browser),
    performance: { now: () => clock.time },
    // Such a phone is asked to keep still, and nobody waits for what moves.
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

/** The time by the phone's clock. */
const dateOf = (browser: Browser) => class extends Date {
  constructor(...told: unknown[]) {
    super(...(told.length ? told : [clock.time + browser.ahead]) as [number])
  }

  static override now = () => clock.time + browser.ahead
}

function historyOf(tab: Tab, later: Later) {
  const here = () => tab.places[tab.place]!
  const placeWith = (state: unknown, url = tab.url) => ({ ...here(), url, state: structuredClone(state) })
  const go = (steps = 0) => later(() => tab.go(steps), 5)
  return {
    get length() { return tab.places.length },
    get state() { return here().state },
    pushState(state: unknown, _: string, url?: string) {
      const place = placeWith(state, url)
      tab.places = [...tab.places.slice(0, ++tab.place), place]
    },
    replaceState(state: unknown, _: string, url?: string) {
      tab.places = tab.places.with(tab.place, placeWith(state, url))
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

class Idle {
  observe() {}
  unobserve() {}
  disconnect() {}
  close() {}
}
