// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { wayOut } from '@/shell/stack'
import { setGlobalStoreConfig, setGlobalStoreInfo } from '@/store/state'
import { placeOnPage } from '@/testing/openPage'
import QxNavbar from './QxNavbar.vue'

vi.mock('@/shell/stack', async original => ({ ...await original<object>(), wayOut: vi.fn() }))
vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))
vi.mock('@/common/images', async original => ({ ...await original<object>(), img: (path: string) => path }))
vi.mock('@/common/phone/systemInfo', () => ({ getStatusBarHeight: () => 25, getNavContentHeight: () => 48 }))

const place = (props: object) => placeOnPage(QxNavbar, { props }).view

beforeEach(() => void vi.resetAllMocks())

test.each([
  [{ topNavColor: 'red' }, 0, 'red'],
  [{}, 1, '#ffffff'],
  [{ topNavColor: 'red', topNavBg: true }, '0', 'transparent'],
  [{ topNavColor: 'red', topNavBg: true }, 1, 'red'],
])('with the settings %j, on a page that is scrolled by %s, the bar has the ground %s', (data, scrollTop, ground) => {
  expect(place({ data, scrollTop }).get('header').attributes('style')).toContain(`background-color: ${ground}`)
})

test.each([
  [undefined, '#ffffff', '#303133'], ['#FFF', '#ffffff', '#303133'], ['rgba(255, 255, 255, 0.9)', '#ffffff', '#303133'], ['#f7f8fa', '#ffffff', '#303133'],
  ['#ffb800', '#ffffff', '#ffffff'], ['#ffffff', '#ff6a00', '#ff6a00'],
])('over the page\'s picture words have their own colour; on the bar, whose colour is %s, %s ones are drawn as %s', async (topNavColor, textNavColor, ink) => {
  const bar = place({ data: { topNavBg: true, topNavColor, textNavColor }, behind: 'url("upload/sky.jpg")' })
  const colour = () => bar.get('header').element.style.color
  expect(colour()).toBe(textNavColor)
  await bar.setProps({ scrollTop: 1 })
  expect(colour()).toBe(ink)
})

test.each([
  ['back', true, 'page'],
  ['back', false, 'shell'],
  ['home', true, 'shell'],
] as const)('a tap on the way %s, on a page with a step back of its own (%s), is left to the %s', async (name, own, who) => {
  const ways = { shell: vi.fn(), page: vi.fn() }
  vi.mocked(wayOut).mockReturnValue({ name, go: ways.shell })
  await place({ customBack: own ? ways.page : undefined }).get('button').trigger('click')
  expect([ways.shell.mock.calls.length, ways.page.mock.calls.length]).toEqual(who === 'page' ? [0, 1] : [1, 0])
})

test.each([
  [1, null, ['/pages_tool/store/list']],
  [0, 7, ['/pages_tool/store/detail', { store_id: 7 }]],
  [0, null, undefined],
] as const)('where members may choose their store (%d), and have the store %s, a tap on the store opens %j', async (is_allow_change, store_id, opened) => {
  setGlobalStoreConfig({ store_business: 'store', is_allow_change, confirm_popup_control: 0 })
  setGlobalStoreInfo(store_id && { store_id, store_name: '西湖店', store_image: '', latitude: '', longitude: '', show_address: '' })
  const bar = place({ data: { navStyle: '4' }, isBack: false })
  expect(bar.text()).toContain(store_id ? '西湖店' : '定位中...')
  await bar.get('button').trigger('click')
  expect(vi.mocked(redirectTo).mock.calls).toEqual(opened ? [opened] : [])
})
