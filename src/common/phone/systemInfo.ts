/** The phone's data, read once, and the heights of the bars that pages draw themselves. */
import { getSystemInfo, type SystemInfo } from '@/shell/phone/system'

let cached: SystemInfo | undefined

export const systemInfo = () => cached ??= getSystemInfo()

export function refreshSystemInfoCache(): SystemInfo {
  cached = undefined
  return systemInfo()
}

export const getNavContentHeight = () => systemInfo().platform === 'ios' ? 44 : 48

/** 0 in a browser's tab, whose own bars stand above the page. */
export const getStatusBarHeight = () => systemInfo().statusBarHeight

export const getCustomNavBarTotalHeight = () => getStatusBarHeight() + getNavContentHeight()
