/** The lines of the drawer of tools: entries from the shop's decoration, then an escort's, then those of every member. */
import { countText, orderShortcuts } from '@/common/order/orderNum'
import type { DiyComponentValue, DiyGraphicNavEntry, DiyMemberMyOrderEntry } from '@/types/diy'
import type { Member } from '@/types/member'
import type { DiyLink } from '@/types/navigation'
import type { OrderCounts } from '@/types/order'

export interface DrawerMenuItem {
  key: string
  /** A divider between groups. All other lines can be tapped. */
  type?: 'divider'
  title?: string
  /** Stands where there is no picture. */
  icon?: string
  imageUrl?: string
  url?: string
  /** Opened in place of `url`. */
  link?: DiyLink
  needLogin?: boolean
  /** A count, at the end of the line. */
  extra?: string
  dot?: boolean
  action?: 'logout' | ''
  /** A tap is left to the page that has the drawer. */
  escortSubscribe?: boolean
}

type Widgets = readonly DiyComponentValue[] | undefined

function buildDiyMemberDrawerMenus(diyValue: Widgets, orderNum: Partial<OrderCounts> = {}): DrawerMenuItem[] {
  if (!Array.isArray(diyValue)) return []
  return (diyValue as DiyComponentValue[]).flatMap((entry, place): DrawerMenuItem[] => {
    if (entry.componentName === 'MemberMyOrder') return orderLines(entry as DiyMemberMyOrderEntry, place, orderNum)
    if (entry.componentName === 'GraphicNav') return navLines(entry as DiyGraphicNavEntry, place)
    return []
  })
}

const orderLines = ({ icon }: DiyMemberMyOrderEntry, place: number, orderNum: Partial<OrderCounts>) => orderShortcuts
  .filter(({ name }) => icon?.[name])
  .map(({ name, title, glyph, url, count }): DrawerMenuItem => ({
    key: `diy-order-${name}-${place}`, title: icon![name]!.title || title, icon: glyph, url, needLogin: true, extra: countText(orderNum[count]),
  }))

const navLines = ({ list = [], id }: DiyGraphicNavEntry, place: number) => list.flatMap((item, index): DrawerMenuItem[] => {
  const url = item.link?.wap_url ?? ''
  return item.title
    ? [{
        key: `diy-nav-${id ?? place}-${index}`, title: item.title, icon: '🔧', imageUrl: item.iconType === 'img' ? item.imageUrl : '',
        link: item.link, url, needLogin: url !== '',
      }]
    : []
})

/** An entry of an escort's page. */
export interface EscortEntry {
  label: string
  icon?: string
  path?: string
}

const LOGOUT = '退出登录'

export const buildEscortDrawerMenus = (functions: readonly EscortEntry[], settings: readonly EscortEntry[]): DrawerMenuItem[] => [
  ...functions.map(({ label, icon = '', path = '' }, place): DrawerMenuItem => ({
    key: `escort-func-${place}-${label}`, title: label, imageUrl: icon, url: path, needLogin: true, escortSubscribe: true,
  })),
  ...settings.map(({ label, icon = '', path = '' }, place): DrawerMenuItem => ({
    key: `escort-set-${place}-${label}`, title: label, imageUrl: icon, url: path,
    action: label === LOGOUT ? 'logout' : '', needLogin: label !== LOGOUT, escortSubscribe: path !== '' && label !== LOGOUT,
  })),
].filter(({ title }) => title)

const tools = [
  ['profile', '我的形象', '👔', '/pages_tool/member/info_edit'],
  ['gift', '我的礼物', '🎁', '/pages_tool/member/accompanyingOrder'],
  ['task', '我的任务', '📋', '/pages_tool/member/signin'],
  ['point', '我的积分', '🪙', '/pages_tool/member/point'],
  ['fans', '我的粉丝团', '❤', '/pages_tool/member/invite_friends'],
  ['activity', '活动中心', '🚩', '/pages_tool/message/system-notice'],
  ['dress', '个性装扮', '★', '/pages_tool/member/info_edit'],
  ['record', '我的记录', '🕐', '/pages_tool/member/footprint'],
  ['honor', '荣誉殿堂', '🛡', '/pages_tool/member/level'],
  ['join', '我要入驻', '🏠', '/pages_tool/member/requestForSubstitutePlay'],
  ['sign', '我要签约', '🌱', '/pages_proxyPlaying/gameCompanion/gameCompanion'],
  ['service', '我的客服', '🎧', '/pages_tool/chat/im?to_member_id=0'],
  ['security', '安全中心', '🛡', '/pages_tool/member/account'],
  ['voice', '语音球设置', '🎤', '/pages_tool/member/info'],
] as const

const openToGuests: string[] = ['activity', 'service']

const buildMemberToolMenus = (memberInfo: Pick<Member, 'point'> | null | undefined) => tools.map(([key, title, icon, url]): DrawerMenuItem => ({
  key, title, icon, url, needLogin: !openToGuests.includes(key), dot: key === 'profile',
  extra: key === 'point' && memberInfo?.point !== undefined ? String(Math.trunc(memberInfo.point) || 0) : '',
}))

interface Sources {
  memberInfo?: Pick<Member, 'point'> | null
  diyValue?: Widgets
  orderNum?: Partial<OrderCounts>
  escortMenus?: readonly DrawerMenuItem[]
}

/** All groups that have lines, with dividers between them. */
export function buildFullMemberDrawerMenus({ memberInfo, diyValue, orderNum, escortMenus = [] }: Sources): DrawerMenuItem[] {
  const menu = buildDiyMemberDrawerMenus(diyValue, orderNum)
  const add = (divider: string, lines: readonly DrawerMenuItem[]) =>
    lines.length && menu.push(...menu.length ? [{ key: divider, type: 'divider' as const }] : [], ...lines)
  add('divider-escort', escortMenus)
  add('divider-general', buildMemberToolMenus(memberInfo))
  return menu
}
