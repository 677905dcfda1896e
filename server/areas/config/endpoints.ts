/** How the shop presents itself to a client that starts. */
import type { DiyIconStyle, TabBar } from '@/types/navigation'
import type { AddonSwitches, CaptchaConfig, SiteConfig } from '@/types/site'
import { asksForCaptcha } from '../captcha/captchas'
import { site } from '../site/site'
import { themeColour, themeName } from '../site/theme'
import { stores } from '../store/stores'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { shop } from '../../desk/shop'

const addons = [
  'bundling', 'coupon', 'discount', 'fenxiao', 'gift', 'groupbuy', 'manjian', 'memberconsume', 'memberrecharge', 'memberregister',
  'membersignin', 'memberwithdraw', 'memberrecommend', 'pintuan', 'pointexchange', 'seckill', 'store', 'topic', 'bargain', 'membercancel',
  'servicer', 'supermember', 'giftcard', 'divideticket', 'scenefestival', 'birthdaygift', 'pinfan', 'form',
  'live', 'presale', 'blindbox', 'notes', 'hongbao', 'turntable', 'egg', 'cards',
] as const

const looks = { 'icons and words': 1, icons: 2, words: 3 } as const

const present = remember(() => ({ look: 'icons and words' as keyof typeof looks, off: new Set<string>() }))

const glyph = (colour: string): DiyIconStyle => ({
  fontSize: 100, iconColor: [colour], iconColorDeg: 0, iconBgColor: [], iconBgColorDeg: 0, iconBgImg: '', bgRadius: 0,
})

const tab = (id: string, text: string, name: string, wap_url: string, icon: string): TabBar['list'][number] => ({
  id, text, link: { name, title: text, wap_url, parent: 'MALL_LINK' },
  icon_type: 'icon', selected_icon_type: 'icon',
  iconPath: `icondiy icon-system-${icon}-line`, selectedIconPath: `icondiy icon-system-${icon}-fill`,
  style: glyph('#666666'), selected_style: glyph(themeColour()),
})

const bottomNav = (): TabBar => ({
  type: looks[present.look], theme: 'default', backgroundColor: '#FFFFFF', textColor: '#666666', textHoverColor: themeColour(),
  list: [
    tab('home', '首页', 'INDEX', '/pages/index/index', 'home-5'),
    tab('category', '分类', 'SHOP_CATEGORY', '/pages/goods/category', 'apps-2'),
    tab('message', '消息', 'MESSAGE', '/pages/message/index', 'chat-3'),
    tab('cart', '购物车', 'SHOPPING_TROLLEY', '/pages/goods/cart', 'shopping-cart-2'),
    tab('member', '我的', 'MEMBER_CENTER', '/pages/member/index', 'user-3'),
  ],
})

shop.forAnyone('/api/config/init', (): SiteConfig => ({
  style_theme: { name: themeName() },
  diy_bottom_nav: bottomNav(),
  addon_is_exist: Object.fromEntries(addons.map(name => [name, present.off.has(name) ? 0 : 1])) as AddonSwitches,
  default_img: {
    goods: 'upload/client/default_img/goods.png',
    head: 'upload/client/default_img/head.png',
    store: 'upload/client/default_img/store.png',
    article: 'upload/client/default_img/article.png',
  },
  site_info: site,
  servicer: { type: 'orvane', third_url: '' },
  copyright: { logo: 'upload/brand/tawen-320x100.png', copyright_link: '', icp: '', gov_record: '' },
  map_config: { tencent_map_key: '', wap_is_open: 1, wap_valid_time: 30 },
  store_config: { store_business: 'shop', is_allow_change: 1, confirm_popup_control: 0 },
  store_info: stores[0],
}))

control('site/navigation', 'Shows icons, words or both in the bottom navigation. Phones learn of it when they start again, like all below.',
  { look: ['icons and words', 'icons', 'words'] }, ({ look }) => {
    present.look = look
  })

control('site/addon', 'Switches an add-on off, or on again: its widgets and pages go with it.',
  { addon: addons, state: ['off', 'on'] }, ({ addon, state }) => {
    if (state === 'off') present.off.add(addon)
    else present.off.delete(addon)
  })

shop.forAnyone('/api/config/getCaptchaConfig', (): CaptchaConfig => ({ shop_reception_login: asksForCaptcha() ? 1 : 0 }))

shop.forAnyone('/api/config/time', () => null)

const zoneColours: Record<string, string> = { pintuan: '#FA3A1D', bargain: '#F0353E', seckill: '#F83530', groupbuy: '#E64136' }

shop.forAnyone('/api/config/promotionZoneConfig', form => {
  const bg_color = zoneColours[form.text('name')]
  return bg_color ? { bg_color } : null
})
