/** The bottom navigation's record: a fixed one for escorts ("merchant"), and the repair of message tabs in the shop's own. */
import type { DiyIconStyle, TabBar, TabBarItem } from '@/types/navigation'

const CHAT = 'icondiy icon-system-chat-3-line'
const CHAT_SELECTED = 'icondiy icon-system-chat-3-fill'

const glyphStyle = (colour: string): DiyIconStyle => ({
  fontSize: 100, iconColor: [colour], iconColorDeg: 0, iconBgColor: [], iconBgColorDeg: 0, iconBgImg: '', bgRadius: 0,
})

function merchantTab(
  id: string,
  text: string,
  link: [name: string, title: string, wapUrl: string],
  icons: [icon: string, selected?: string],
  iconClass: string,
): TabBarItem {
  const [name, title, wap_url] = link
  const [iconPath, selectedIconPath = iconPath] = icons
  return {
    id, text, iconClass, iconPath, selectedIconPath,
    link: { name, title, wap_url, parent: 'MALL_LINK' },
    icon_type: 'icon', selected_icon_type: 'icon', imgWidth: '40', imgHeight: '40',
    style: glyphStyle('#ffffff'), selected_style: glyphStyle('#D4AF37'),
  }
}

export const merchantBottomNav: TabBar = {
  type: 1,
  theme: 'default',
  backgroundColor: '#121218',
  textColor: '#333333',
  textHoverColor: '#FF4D4D',
  bulge: true,
  imgType: 2,
  iconColor: '#333333',
  iconHoverColor: '#FF4D4D',
  list: [
    merchantTab('h1lx8nhr2lc0', '首页', ['ORDER', '主页', '/pages_proxyPlaying/orderGrabbing/orderGrabbing'], ['icondiy icon-system-home-heart-line'], 'icon-system-home'),
    merchantTab('h1lxjnhb2lc0', '陪玩', ['PEIWAN', '陪玩', '/pages_proxyPlaying/gameCompanion/gameCompanion'], ['icondiy icon-system-group-fill'], 'icon-system-my'),
    merchantTab('h1lxmsg02lc0', '消息', ['MESSAGE', '消息', '/pages/message/index'], [CHAT, CHAT_SELECTED], 'icon-system-message'),
    merchantTab('1b2tc256egsg0', '我的', ['MEMBER_CENTER', '会员中心', '/pages_proxyPlaying/proxyPlaying/proxyPlaying'], ['icondiy icon-system-empathize-fill'], 'icon-system-my'),
  ],
}

/** Layouts may have numbers here. */
const textOf = (value: unknown) => String(value ?? '')

export const isMessageTab = (tab: TabBarItem) => textOf(tab.link?.wap_url).startsWith('/pages/message/index')

const DARK = ['', '#000000', '#000', '#333333', '#333']
const isDark = (colour: string | undefined) => DARK.includes(textOf(colour).toLowerCase())

const selectedColourOf = (tab: TabBarItem) => tab.selected_style?.iconColor?.[0]
const standsOut = (colour: string | undefined) => !!colour && colour !== '#000000' && colour !== '#333333'

export function getTabLabelColor(bar: TabBar, tab: TabBarItem, selected: boolean): string {
  if (bar.theme === 'diy') return selected ? bar.textHoverColor : bar.textColor
  if (!selected) return tab.style?.iconColor?.[0] || '#333333'
  const own = selectedColourOf(tab)
  return own && (!isMessageTab(tab) || standsOut(own)) ? own : getRefSelectedColor(bar, tab)
}

function getRefSelectedColor(bar: TabBar, tab: TabBarItem): string {
  const others = bar.list.filter(other => other !== tab && !isMessageTab(other))
  return others.map(selectedColourOf).find(standsOut) || bar.textHoverColor || '#D4AF37'
}

/** Gives the message tabs glyphs and colours that go with the others; changes the record itself. */
export function normalizeBottomNavConfig(record: TabBar): TabBar {
  if (!Array.isArray(record?.list)) return record
  const others = record.list.filter(tab => !isMessageTab(tab))
  const reference = others[0]
  const selectedColour = others.map(selectedColourOf).find(colour => !isDark(colour))
    ?? (isDark(record.textHoverColor) ? '#C9A86C' : record.textHoverColor)

  for (const tab of record.list.filter(isMessageTab)) {
    const [own = '', ...rest] = tab.selected_style?.iconColor || []
    tab.selected_style = { ...tab.selected_style, iconColor: [isDark(own) ? selectedColour : own, ...rest] }
    const [plain = '', ...blend] = tab.style?.iconColor || []
    tab.style = { ...tab.style, iconColor: [isDark(plain) ? reference?.style?.iconColor?.[0] || plain : plain, ...blend] }

    if (tab.icon_type === 'img' || tab.selected_icon_type === 'img') {
      tab.selected_icon_type = 'icon'
      tab.selectedIconPath = CHAT_SELECTED
      tab.selected_style = { ...reference?.selected_style, ...tab.selected_style, iconColor: [selectedColour] }
      if (tab.icon_type !== 'img') {
        tab.icon_type = 'icon'
        tab.iconPath = CHAT
      }
    } else {
      tab.icon_type = tab.selected_icon_type = 'icon'
      tab.iconPath ||= CHAT
      tab.selectedIconPath ||= CHAT_SELECTED
    }
  }
  return record
}
