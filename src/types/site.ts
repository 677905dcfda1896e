import type { NoFields } from './api'
import type { Flag, JsonText, Word } from './member'
import type { DiyLink, TabBar } from './navigation'
import type { StoreInfo } from './store'

/** Whether each add-on is on, by its name. */
export type AddonSwitches = Record<string, Flag>

/** Pictures shown where a thing has none of its own. */
export interface DefaultImages {
  goods: string
  head: string
  store: string
  article: string
}

export interface SiteInfo {
  site_id: number
  site_name: string
  logo_square: string
  site_tel?: string
}

export interface Servicer {
  /** "none", "wxwork", "third" (an outside address), "orvane" (the client's own chat room) or another value. */
  type?: Word
  third_url?: string
}

export interface Copyright {
  logo?: string
  copyright_link?: string
  /** Record number of the site, empty when there is none. */
  icp?: string
  gov_record?: string
}

export interface MapConfig {
  tencent_map_key: string
  /** 1 when the client may ask for the position. */
  wap_is_open: Flag
  /** Minutes that a stored position stays valid; 0 for ever. */
  wap_valid_time: number
}

export interface StoreConfig {
  /** "store" when each store sells for itself, "shop" when there is one range. */
  store_business: 'store' | 'shop'
  is_allow_change: Flag
  confirm_popup_control: Flag
}

/** The site configuration of "/api/config/init". */
export interface SiteConfig {
  style_theme?: { name: string }
  diy_bottom_nav?: TabBar
  addon_is_exist?: AddonSwitches
  default_img?: DefaultImages
  site_info?: SiteInfo
  servicer?: Servicer
  copyright?: Copyright
  map_config?: MapConfig
  store_config?: StoreConfig
  /** The default store; absent when the shop has none. */
  store_info?: StoreInfo
}

export interface CaptchaConfig {
  /** 1 when a login asks for a picture captcha. */
  shop_reception_login: Flag
}

export interface RegisterConfig {
  /** 1 when a platform account may register a new member. */
  third_party: Flag
  /** 1 when a new member must bind a mobile number. */
  bind_mobile: Flag
  /** Shortest password; 0 for any length. */
  pwd_len: number
  /** Names the demanded classes: "number", "letter", "upper_case", "symbol". */
  pwd_complexity: string
}

export interface Advert {
  adv_image: string
  /** Empty when the picture leads nowhere. */
  adv_url: JsonText<DiyLink>
}

export interface AdvertPosition {
  keyword?: string
  adv_list?: Advert[]
}

/** The card that a shared page shows. */
export interface ShareCard {
  title: string
  path: string
  imageUrl: string
}

export interface SiteEndpoints {
  '/api/config/init': { answer: SiteConfig }
  /** Asks for the server's clock, which is the reply's `timestamp`. */
  '/api/config/time': { asked: NoFields, answer: null }
  /** The look of an activity's zone. */
  '/api/config/promotionZoneConfig': { asked: { name: string }, answer: { bg_color: string } | null }
  '/api/config/getCaptchaConfig': { answer: CaptchaConfig }
  '/api/site/status': { asked: NoFields, answer: null }
  '/api/site/shopcontact': { answer: { mobile?: string } }
  '/api/adv/detail': { asked: { keyword: string }, answer: AdvertPosition }
  '/weapp/api/weapp/share': { asked: { path: string }, answer: { data?: ShareCard } }
}
