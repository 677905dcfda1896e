// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { reactive, shallowReactive, type Component } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { useDiyGroup } from '@/common/diy/diyGroup'
import { setAddonIsExist } from '@/store/state'
import type { DiyComponentValue } from '@/types/diy'
import DiyGroup from './DiyGroup.vue'

const widget: Component = { props: ['value', 'topNavColor'], template: '<b>{{ value.componentName }}{{ value.moduleIndex }}</b>' }
const code = shallowReactive<Record<string, Component | null | undefined>>({})
vi.mock('./widgets', async original => ({
  ...await original<object>(), loadWidgets: vi.fn(), widgetOf: (kind: string) => kind in code ? code[kind] : widget,
}))
vi.mock('@/common/diy/diyGroup', () => ({ useDiyGroup: vi.fn() }))

const group = reactive({
  diyGroupShowModule: [] as string[], diyGroupPositionObj: new Set<never>(), floats: new Set<never>(), unfinished: false, recoveries: 0,
})
beforeEach(() => {
  vi.mocked(useDiyGroup).mockReturnValue(group)
  group.diyGroupShowModule = []
  globalThis.shellScript = { afterDrawing: async () => {} }
})

const begin = (entries: (DiyComponentValue | string)[], props = {}) => mount(DiyGroup, {
  props: { diyData: { value: entries.map(entry => typeof entry === 'string' ? { componentName: entry } : entry) }, ...props },
})
async function draw(...given: Parameters<typeof begin>) {
  const page = begin(...given)
  await flushPromises()
  return page
}

const shown = (page: ReturnType<typeof begin>) =>
  [...page.element.children].filter(band => (band as HTMLElement).style.display !== 'none').map(band => band.textContent).join('')

test('widgets show or hide with their add-ons and with the tabs of the page', async () => {
  setAddonIsExist({ presale: 0, bargain: 1 })
  const page = await draw(['Search', 'Presale', 'Bargain', 'Text'])
  expect(shown(page)).toBe('Search1Bargain3Text4')
  group.diyGroupShowModule = ['Search']
  await page.vm.$nextTick()
  expect(shown(page)).toBe('Search1')
  group.diyGroupShowModule = ['null']
  await page.vm.$nextTick()
  expect([shown(page), page.text()]).toEqual(['', 'Search1Bargain3Text4'])
})

test('each widget lies in a band of the layout\'s colour, except a fixed search bar', async () => {
  code.Unknown = null
  const search = { componentName: 'Search', positionWay: 'fixed', pageBgColor: 'red' }
  const bands = (await draw([{ componentName: 'Unknown', pageBgColor: 'red' }, search])).element.children
  expect([...bands].map(band => (band as HTMLElement).style.backgroundColor)).toEqual(['red', ''])
})

test('the page ends above a widget whose code is on its way', async () => {
  code.GoodsList = undefined
  const page = await draw(['Text', 'GoodsList', 'Notice'])
  expect(page.text()).toBe('Text1')
  code.GoodsList = widget
  await page.vm.$nextTick()
  expect(page.text()).toBe('Text1GoodsList2Notice3')
})

test('the top of the page is drawn before the widgets below it are set up', async () => {
  const page = begin(['Search', 'Text', 'Text', 'Text', 'Text'])
  expect([page.text(), group.unfinished]).toEqual(['Search1Text2Text3', true])
  await flushPromises()
  expect([page.text(), group.unfinished]).toEqual(['Search1Text2Text3Text4Text5', false])
})

test('the lottery\'s banner stands under each notice; until the shop has said whether there is one, the page ends at the first notice', async () => {
  const page = await draw(['Text', 'Notice', 'Text', 'Notice'], { lotteryBanner: null })
  expect(page.text()).toBe('Text1Notice2')
  await page.setProps({ lotteryBanner: { enable: 1, image: '/lottery.png' } })
  expect(page.findAll('img')).toHaveLength(2)
  await page.get('img').trigger('click')
  expect(page.emitted('lotteryBannerClick')).toHaveLength(1)
})

test('a widget far below the screen is drawn when it comes near, but a floating one at once', async () => {
  const comeNear = new Map<Element, (near: boolean) => void>()
  globalThis.shellScript!.onNearness = (band: Element, tell: (near: boolean) => void) => (comeNear.set(band, tell), () => {})
  const page = await draw([...Array.from({ length: 8 }, () => 'Text'), 'FloatBtn'])
  expect(page.text()).toBe('Text1Text2Text3Text4Text5Text6FloatBtn9')
  const seventh = page.element.children[6]!
  comeNear.get(seventh)!(true)
  await page.vm.$nextTick()
  expect(seventh.textContent).toBe('Text7')
  comeNear.get(seventh)!(false)
  await page.vm.$nextTick()
  expect(seventh.textContent).toBe('Text7')
})

test('orders and tools are left out where the member\'s drawer has them', async () => {
  const text = (words: string) => ({ componentName: 'Text', text: words })
  expect((await draw(['MemberMyOrder', 'GraphicNav', text('我的订单'), text('推荐')], { collapseToMemberDrawer: true })).text()).toBe('Text4')
})
