import { beforeEach, expect, test, vi } from 'vitest'
import { getStorage, setStorage } from '@/shell/phone/storage'
import type { Member } from '@/types/member'
import type { SiteConfig } from '@/types/site'
import { refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { cartCalculate, getCartNumber } from './cart'
import { init, initLater } from './site'
import { setInitStatus, setLocation, setMapConfig, setMemberInfo, setToken, store } from './state'

const member = { member_id: 7, status: 1 } as Member
const settled = () => new Promise(resolve => setTimeout(resolve))

let shop: ScriptedShop

beforeEach(() => {
  setMemberInfo(null)
  shop = scriptShop()
})

test.each([
  ['none', null],
  ['a disabled one', { ...member, status: 0 }],
  ['a disabled one as text', { ...member, status: '0' } as unknown as Member],
])('a member record that is %s logs out here and in storage', (_, record) => {
  setToken('t')
  setMemberInfo(member)
  setStorage('authInfo', {})
  setStorage('registerIdentity', 'user')
  setMemberInfo(record)
  expect([store.token, store.memberInfo]).toEqual(['', null])
  expect(['token', 'memberInfo', 'authInfo'].map(key => getStorage(key))).toEqual(['', '', ''])
  expect(getStorage('registerIdentity')).toBe('user')
})

const site = {
  style_theme: { name: 'green' },
  diy_bottom_nav: { list: [{ id: 'a', link: { wap_url: '/pages/index/index' } }] },
  addon_is_exist: { pintuan: 1 },
  store_info: { store_id: 3 },
} as unknown as SiteConfig

test('the site configuration is applied, with the navigation of the stored identity', async () => {
  shop.answers['/api/config/init'] = () => site
  await init()
  expect(store.themeStyle.main_color).toBe('#19C650')
  expect(store.tabBarList?.list).toHaveLength(1)
  expect(store.defaultStoreInfo?.store_id).toBe(3)
  expect(Number(store.addonIsExist.pintuan)).toBe(1)
  // Left out by the shop.
  expect([store.mapConfig.wap_is_open, store.defaultImg.goods]).toEqual([1, ''])

  setToken('t')
  setStorage('registerIdentity', 'merchant')
  shop.answers['/api/config/init'] = () => ({ ...site, store_info: undefined })
  await init()
  expect(store.tabBarList?.list.map(tab => tab.text)).toEqual(['首页', '陪玩', '消息', '我的'])
  expect([store.defaultStoreInfo, store.globalStoreInfo]).toEqual([null, null])

  // However his login ends, he is a guest like any other.
  setMemberInfo({ ...member, status: 0 })
  expect(store.tabBarList?.list.map(tab => tab.id)).toEqual(['a'])
})

test.each([
  ['nothing at all', {}, undefined],
  ['empty lists for records', { style_theme: [], diy_bottom_nav: [], default_img: [], site_info: [], store_info: [] }, undefined],
  ['a theme that nobody knows', { style_theme: { name: 'unheard of' } }, undefined],
  ['tabs that are none', { diy_bottom_nav: { list: [null, 5, { id: 'a', link: null, style: null }] } }, 1],
  ['tabs numbered in a record', { diy_bottom_nav: { list: { 1: { id: 'a' } } } }, 1],
])('a configuration that holds %s leaves pages what they rely on', async (_, wrong, tabs) => {
  shop.answers['/api/config/init'] = () => wrong
  await init()
  expect(store.tabBarList?.list.length).toBe(tabs)
  expect([store.themeStyle.name, store.siteInfo, store.defaultStoreInfo, store.mapConfig.wap_is_open]).toEqual(['default', null, null, 1])
})

test('a configuration that does not come changes nothing', async () => {
  shop.answers['/api/config/init'] = () => site
  await init()
  shop.answers['/api/config/init'] = () => refuse()
  await expect(init()).rejects.toMatchObject({ code: -1 })
  expect(store.themeStyle.name).toBe('green')
})

test('a configuration that got lost is asked for until it comes', async () => {
  vi.useFakeTimers()
  setInitStatus(false)
  shop.answers['/api/config/init'] = () => refuse()
  void initLater()
  await vi.advanceTimersByTimeAsync(10_000)
  shop.answers['/api/config/init'] = () => site
  await vi.advanceTimersByTimeAsync(30_000)
  vi.useRealTimers()
  expect([store.initStatus, store.tabBarList?.list.length]).toEqual([true, 1])
  expect(shop.toasts).toEqual([])
})

const line = (cart_id: number, goods_id: number, sku_id: number, num: number, discount_price: string) =>
  ({ cart_id, goods_id, sku_id, num, discount_price })

test('the cart is summed by goods and again after a page has edited it', async () => {
  shop.answers['/api/cart/lists'] = () => [line(1, 5, 51, 2, '10.50'), line(2, 6, 61, 1, '3'), line(3, 5, 52, 1, '4')]
  getCartNumber()
  await settled()
  expect(store.cartList.goods_5).toMatchObject({ num: 3, total_money: 25, sku_51: { cart_id: 1 } })
  expect([store.cartNumber, store.cartMoney, store.cartIds]).toEqual([4, 28, [1, 2, 3]])

  delete store.cartList.goods_5!.sku_51
  cartCalculate()
  expect([store.cartNumber, store.cartMoney, store.cartIds]).toEqual([2, 7, [3, 2]])
})

test('a cart that has been emptied elsewhere is empty, also where the shop says null for it', async () => {
  shop.answers['/api/cart/lists'] = () => [line(1, 5, 51, 2, '10')]
  getCartNumber()
  await settled()
  shop.answers['/api/cart/lists'] = () => null
  getCartNumber()
  await settled()
  expect([store.cartNumber, store.cartIds]).toEqual([0, []])
})

test('the cart of an earlier login never shows up in the present one', async () => {
  shop.answers['/api/cart/lists'] = () => [line(1, 5, 51, 2, '10')]
  getCartNumber()
  setMemberInfo(null)
  await settled()
  expect(store.cartNumber).toBe(0)
})

test('a position stays valid from the start of its minute', () => {
  globalThis.shellScript = { now: () => new Date(2026, 4, 1, 12, 34, 56, 250).getTime() }
  setMapConfig({ tencent_map_key: '', wap_is_open: 1, wap_valid_time: 5 })
  setLocation({ latitude: 1, longitude: 2, accuracy: 3 })
  expect(store.location?.valid_time).toBe(new Date(2026, 4, 1, 12, 39, 0, 250).getTime() / 1000)
})
