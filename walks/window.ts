/** What a browser gives to the client in a tab, as far as it matters to a walk. */
import type { Tab } from './browser'
import { after, callOff, clock } from './clock'

export const ORIGIN = 'https://shop.example'

type Later = (run: () => void, wait?: number) => ReturnType<typeof after>

export function globalsOf(tab: Tab, life: { ended: boolean }) {
  const { browser } = tab
  const { outside } = browser
  const later: Later = (run, wait = 0) => after(wait, () => {
    if (life.ended) return
    try {
      run()
    } catch (fault) {
      outside.fail(fault)
    }
  })
  /** Whose client has ended doesn't hear of what it has asked for. */
  const heard = <Answer>(asked: Promise<Answer>) => new Promise<Answer>((resolve, reject) => {
    asked.then(answer => life.ended || resolve(answer), failure => life.ended || reject(failure))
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

function historyOf(tab: Tab, later: Later) {
  const here = () => tab.places[tab.place]!
  const placeWith = (state: unknown, url = tab.url) => ({ ...here(), url, state: structuredClone(state) })
  const go = (steps = 0) => later(() => {
    const [from, to] = [here(), tab.places[tab.place + steps]]
    if (!to) return
    tab.place += steps
    if (to.start === from.start) tab.tell(tab.window, 'popstate', { state: to.state })
    else tab.load()
  }, 5)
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
    go, back: () => go(-1),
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
