import { sendRequest } from '@/common/request'
import { isRecord } from '@/common/values/values'
import type { ApiResponse } from '@/types/api'
import type { SiteConfig } from '@/types/site'
import * as state from './state'

/**
 * Fetches the site configuration and applies it. Fails without changing anything when there is none to be had;
 * never ends when the reply has closed the shop, for then nothing may follow.
 */
export async function init(): Promise<SiteConfig> {
  const reply = await new Promise<ApiResponse<SiteConfig>>((success, fail) => sendRequest({ url: '/api/config/init', success, fail }))
  if (!isRecord(reply.data)) return Promise.reject(reply)
  apply(reply.data)
  return reply.data
}

function apply(site: SiteConfig): void {
  state.setThemeStyle(site.style_theme)
  state.chooseTabBar(site.diy_bottom_nav)
  state.setAddonIsExist(site.addon_is_exist)
  state.setDefaultImg(site.default_img)
  state.setSiteInfo(site.site_info)
  state.setServicerConfig(site.servicer)
  state.setCopyright(site.copyright)
  state.setMapConfig(site.map_config)
  state.setGlobalStoreConfig(site.store_config)
  state.setDefaultStoreInfo(site.store_info)
  if (!state.store.defaultStoreInfo) state.setGlobalStoreInfo(null)
  state.setInitStatus(true)
}
