/** The phone's data, read once, and the heights of the bars that pages draw themselves. */
import { getSystemInfo, type SystemInfo } from '@/shell/phone/system'

let cached: SystemInfo | undefined

export const systemInfo = () => cached ??= getSystemInfo()

export function refreshSystemInfoCache(): SystemInfo {
  cached = undefined
  return systemInfo()
}

const isIos = () => systemInfo().platform === 'ios'

export const getNavContentHeight = () => isIos() ? 44 : 48

export function getStatusBarHeight(): number {
  const height = Number(systemInfo().statusBarHeight)
  return height > 0 ? height : isIos() ? 44 : 25
}

export const getCustomNavBarTotalHeight = () => getStatusBarHeight() + getNavContentHeight()
