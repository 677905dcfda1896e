/** The Chromium that drives the journeys, the bench and the screenshots. */
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']

/** The setting CHROMIUM, or the first one on PATH; `best` goes before the common ones. */
export function findBrowser(...best: string[]): string | undefined {
  const folders = process.env.PATH?.split(delimiter) ?? []
  return process.env.CHROMIUM || [...best, ...names].flatMap(name => folders.map(folder => join(folder, name))).find(runs)
}

export function browserPath(...best: string[]): string {
  const path = findBrowser(...best)
  if (!path) throw new Error('No Chromium found. "npm test" installs it on Debian, as root; elsewhere install it, or set CHROMIUM to the path of Chromium or Chrome.')
  return path
}

function runs(path: string): boolean {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}

/** A phone of common size, as far as a page can tell. */
export const phone = {
  viewport: { width: 390, height: 844 },
  deviceScaleFactor: 2,
  hasTouch: true,
  isMobile: true,
  locale: 'zh-CN',
  timezoneId: 'Asia/Shanghai',
  // Pages open and close without sliding.
  reducedMotion: 'reduce',
} as const
