import { expect, test } from 'vitest'
import { buildEscortDrawerMenus, buildFullMemberDrawerMenus, type DrawerMenuItem } from './memberDrawerMenus'

const titles = (menu: DrawerMenuItem[]) => menu.map(({ title, extra, type }) => type ? '—' : `${title}${extra ? ` ${extra}` : ''}`)

const order = { title: '' }
const diyValue = [
  { componentName: 'MemberMyOrder', icon: { waitPay: { title: '等你付款' }, waitSend: order, waitConfirm: order, refunding: order } },
  { componentName: 'Text' },
  { componentName: 'GraphicNav', list: [{ title: '签到', link: { wap_url: '/a' } }, { title: '' }, { title: '客服', link: {} }] },
]

test('the drawer lists the shop\'s own entries first, then an escort\'s, then the general tools', () => {
  const escortMenus = buildEscortDrawerMenus([{ label: '钱包', path: '/w' }, { label: '' }], [{ label: '退出登录', path: '/x' }, { label: '关于' }])
  const menu = buildFullMemberDrawerMenus({ memberInfo: { point: 15.8 }, diyValue, orderNum: { waitpay: '7', waitsend: 100, waitconfirm: 'x' }, escortMenus })
  expect(titles(menu).slice(0, 16)).toEqual([
    '等你付款 7', '待发货 99+', '待收货', '退款', '签到', '客服', '—', '钱包', '退出登录', '关于', '—', '我的形象', '我的礼物', '我的任务', '我的积分 15', '我的粉丝团',
  ])
  expect(menu.map(({ needLogin }) => needLogin).slice(4, 6)).toEqual([true, false])
  expect(escortMenus).toMatchObject([
    { escortSubscribe: true, needLogin: true }, { action: 'logout', escortSubscribe: false, needLogin: false }, { action: '', escortSubscribe: false, needLogin: true },
  ])
})

test.each([
  [undefined, '我的积分'],
  [{ point: 0 }, '我的积分 0'],
  [{} as { point: number }, '我的积分'],
])('without a layout the fourteen tools stand alone, for %o with "%s"', (memberInfo, line) => {
  const menu = titles(buildFullMemberDrawerMenus({ memberInfo }))
  expect([menu.length, menu[0], menu[3]]).toEqual([14, '我的形象', line])
})
