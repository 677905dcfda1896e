/** The Chromium that drives the journeys, the bench and the screenshots. */
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']

/** Where a Mac and Windows keep theirs, which isn't on the PATH there. Windows always has Edge. */
const { LOCALAPPDATA = '', PROGRAMFILES = '', 'PROGRAMFILES(X86)': olderFiles = '' } = process.env
const applications = [
  ...['Google Chrome', 'Chromium', 'Microsoft Edge'].map(name => `/Applications/${name}.app/Contents/MacOS/${name}`),
  ...['Google/Chrome/Application/chrome.exe', 'Microsoft/Edge/Application/msedge.exe']
    .flatMap(file => [PROGRAMFILES, olderFiles, LOCALAPPDATA].map(folder => join(folder, file))),
]

/** The setting CHROMIUM, else the first one on the PATH (`best` before the common ones), else an application. */
export function findBrowser(...best: string[]): string | undefined {
  const folders = process.env.PATH?.split(delimiter) ?? []
  return process.env.CHROMIUM || [...[...best, ...names].flatMap(name => folders.map(folder => join(folder, name))), ...applications].find(runs)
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
