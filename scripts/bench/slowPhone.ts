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

/** Opens a phone with this stored state, and closes it when `use` has ended. */
export async function withSlowPhone(browser: Browser, storageState: BrowserContextOptions['storageState'], use: (phone: SlowPhone) => Promise<void>) {
  const context = await browser.newContext({ ...phone, storageState })
  // The compiler wraps each named function in this helper, which a page doesn't have.
  await context.addInitScript('globalThis.__name = named => named')
  await context.addInitScript(installWatch)
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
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
    // What stands in the page is on the screen with the next frame.
    await frame()
    return performance.now() - begun
  }
}
