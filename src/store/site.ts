import { sendRequest } from '@/common/request'
import { themeTable } from '@/common/theme/themes'
import type { SiteConfig } from '@/types/site'
import * as state from './state'

/**
 * Fetches the site configuration and applies it. Fails without changing anything when there is none to be had;
 * never ends when the reply has closed the shop, for then nothing may follow.
 */
export function init(): Promise<SiteConfig> {
  return new Promise((resolve, reject) => {
    sendRequest({
      url: '/api/config/init',
      success: reply => {
        if (!reply.data) return reject(reply)
        apply(reply.data)
        resolve(reply.data)
      },
      fail: reject,
    })
  })
}

/** What every page reads without asking stays as it is when the shop leaves it out. */
function apply(site: SiteConfig): void {
  state.setThemeStyle(themeTable[site.style_theme?.name] ?? null)
  state.chooseTabBar(site.diy_bottom_nav)
  state.setAddonIsExist(site.addon_is_exist ?? state.store.addonIsExist)
  state.setDefaultImg(site.default_img ?? state.store.defaultImg)
  state.setSiteInfo(site.site_info)
  state.setServicerConfig(site.servicer)
  state.setCopyright(site.copyright)
  state.setMapConfig(site.map_config ?? state.store.mapConfig)
  state.setGlobalStoreConfig(site.store_config)
  state.setDefaultStoreInfo(site.store_info ?? null)
  if (!site.store_info) state.setGlobalStoreInfo(null)
  state.setInitStatus(true)
}
