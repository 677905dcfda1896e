/** The application as a whole: what happens when it starts, comes to the front, and opens a page. */
import type { Component } from 'vue'
import { application, globalStyle, pageStyle } from '@/common/pageTable'
import { loadPageTexts, refresh as refreshTitle } from '@/common/lang'
import { attendEachLogin, attendMember } from '@/common/messaging/memberServices'
import { normalizePageRoute, rewriteLegacyTabUrl } from '@/common/navigation'
import { firstPages, storedIdentity } from '@/common/session'
import { installStoragePrefix } from '@/common/storagePrefix'
import { refreshSystemInfoCache } from '@/common/systemInfo'
import { themeColor } from '@/common/theme'
import type { Client } from '@/shell/client'
import { showModal } from '@/shell/overlays'
import { getStorage } from '@/shell/storage'
import { onNetworkStatusChange } from '@/shell/system'
import * as store from '@/store'
import InitPage from './pages/init/init.vue'

/** A page is the file at its route; parts of pages begin with a capital. */
const pageFiles = import.meta.glob<{ default: Component }>([
  './pages_tool/**/[a-z]*.vue',
  './pages_promotion/**/[a-z]*.vue',
  './pages_proxyPlaying/**/[a-z]*.vue',
])

/** A page of the development build alone: the shared components side by side. */
const GALLERY = 'pages/gallery/gallery'

async function loadPage(route: string): Promise<Component> {
  if (import.meta.env.DEV && route === GALLERY) return (await import('./gallery/Gallery.vue')).default
  if (route === application.entryPage) {
    // The code of the page after it comes while the site configuration does.
    loadPage(normalizePageRoute(firstPages[storedIdentity() ?? 'user'])).catch(() => {})
    return InitPage
  }
  const load = pageFiles[`./${route}.vue`] ?? (() => import('./components/PagePlaceholder.vue'))
  const [page] = await Promise.all([load(), loadPageTexts(route)])
  return page.default
}

const findStyle = (route: string) => import.meta.env.DEV && route === GALLERY ? { ...globalStyle, title: '组件' } : pageStyle(route)

/** What a start finds in storage, in this order; the site configuration then replaces most of it. */
const remembered: [key: string, restore: (value: never) => void][] = [
  ['themeStyle', store.setThemeStyle],
  ['addonIsExist', store.setAddonIsExist],
  ['defaultImg', store.setDefaultImg],
  ['siteInfo', store.setSiteInfo],
  ['globalStoreConfig', store.setGlobalStoreConfig],
  ['globalStoreInfo', store.setGlobalStoreInfo],
  ['defaultStoreInfo', store.setDefaultStoreInfo],
  ['servicerConfig', store.setServicerConfig],
  ['copyright', store.setCopyright],
  ['mapConfig', store.setMapConfig],
  ['token', store.setToken],
  ['memberInfo', member => {
    store.setMemberInfo(member)
    store.getCartNumber()
  }],
]

function restoreState(): void {
  for (const [key, restore] of remembered) {
    const value = getStorage(key)
    if (value) restore(value as never)
  }
}

let tellingNetworkLost = false
/** Once, however often the network comes and goes until the member has read it. */
async function tellNetworkLost(): Promise<void> {
  if (tellingNetworkLost) return
  tellingNetworkLost = true
  await showModal({ title: '网络失去链接', content: '请检查网络链接', showCancel: false })
  tellingNetworkLost = false
}

export const client: Client = {
  pages: { style: findStyle, load: loadPage, beforeShow: refreshTitle },
  entryPage: application.entryPage,
  linkedRoute: rewriteLegacyTabUrl,
  rootStyle: themeColor,
  launch() {
    installStoragePrefix()
    setTimeout(refreshSystemInfoCache)
    onNetworkStatusChange(({ isConnected }) => {
      if (!isConnected) void tellNetworkLost()
      else if (!store.store.initStatus) store.init().catch(() => {})
    })
    const configured = store.init()
    restoreState()
    attendEachLogin()
    return configured
  },
  show() {
    void attendMember()
  },
  hide() {},
}
