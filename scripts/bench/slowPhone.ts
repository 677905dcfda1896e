/** An old phone on a slow line, and the watch that times what happens on its screen. */
import type { Browser, BrowserContextOptions, Page } from '@playwright/test'
import { phone } from '../browser'

declare global {
  /** The page on top. */
  var onTop: () => Element
  /** Milliseconds from this act until the screen shows what it leads to. */
  var timeUntil: (act: () => void, stands: () => unknown) => Promise<number>
}

export interface SlowPhone {
  page: Page
  /** Used memory in MB, after garbage was collected. */
  heap: () => Promise<number>
}

/** Milliseconds that the slow phone takes for `work`. The aims are for this speed. */
const SLOW_PHONE = 120
let slowdown = 4

/** Finds out how fast the machine is, and from then on slows it down to the same phone as any other. */
export async function matchMachine(browser: Browser) {
  const page = await browser.newPage()
  await page.evaluate('globalThis.__name = named => named')
  const time = await page.evaluate(work)
  await page.close()
  slowdown = Math.max(1, SLOW_PHONE / time)
  return { time, slowdown }
}

/** Draws a list and lays it out, as pages do; the best of many times, so that other work on the machine hardly counts. */
function work(): number {
  const times = Array.from({ length: 60 }, () => {
    const begun = performance.now()
    const list = document.body.appendChild(document.createElement('ul'))
    for (let row = 0; row < 1000; row++) {
      const item = list.appendChild(document.createElement('li'))
      item.style.cssText = 'display: flex; gap: 8px'
      item.append(`护航 ${row}`, document.createElement('b'), JSON.stringify({ row, price: row / 100 }))
    }
    void list.offsetHeight
    list.remove()
    return performance.now() - begun
  })
  return Math.min(...times)
}

/** Opens a phone with this stored state, and closes it when `use` has ended. */
export async function withSlowPhone(browser: Browser, storageState: BrowserContextOptions['storageState'], use: (phone: SlowPhone) => Promise<void>) {
  const context = await browser.newContext({ ...phone, storageState })
  // The compiler wraps each named function in this helper, which a page doesn't have.
  await context.addInitScript('globalThis.__name = named => named')
  await context.addInitScript(installWatch)
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false, latency: 150, downloadThroughput: 1_600_000 / 8, uploadThroughput: 750_000 / 8,
  })
  const heap = async () => {
    await devtools.send('HeapProfiler.collectGarbage')
    return (await devtools.send('Runtime.getHeapUsage')).usedSize / 1e6
  }
  await use({ page, heap })
  await context.close()
}

function installWatch() {
  const frame = () => new Promise(requestAnimationFrame)
  globalThis.onTop = () => [...document.querySelectorAll('.page-frame')].at(-1)!
  globalThis.timeUntil = async (act, stands) => {
    const begun = performance.now()
    act()
    while (!stands()) {
      if (performance.now() - begun > 30_000) throw new Error(`Never seen: ${stands}`)
      await frame()
    }
    // A change in the page is on the screen with the next frame.
    await frame()
    return performance.now() - begun
  }
}
