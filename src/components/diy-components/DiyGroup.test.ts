// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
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

const group = reactive({ diyGroupShowModule: [] as string[], diyGroupPositionObj: {} })
beforeEach(() => {
  vi.mocked(useDiyGroup).mockReturnValue(group)
  group.diyGroupShowModule = []
})

const draw = (entries: (DiyComponentValue | string)[], props = {}) => mount(DiyGroup, {
  props: { diyData: { value: entries.map(entry => typeof entry === 'string' ? { componentName: entry } : entry) }, ...props },
})

test('what shows follows the switches of the add-ons and the tabs of the page', async () => {
  setAddonIsExist({ presale: 0, bargain: 1 })
  const page = draw(['Search', 'Presale', 'Bargain', 'Text'])
  expect(page.text()).toBe('Search1Bargain3Text4')
  group.diyGroupShowModule = ['Search']
  await page.vm.$nextTick()
  expect(page.text()).toBe('Search1')
  group.diyGroupShowModule = ['null']
  await page.vm.$nextTick()
  expect(page.text()).toBe('')
})

test('each widget lies in a band of the layout\'s colour, but for a fixed search bar', () => {
  code.Unknown = null
  const search = { componentName: 'Search', positionWay: 'fixed', pageBgColor: 'red' }
  const bands = draw([{ componentName: 'Unknown', pageBgColor: 'red' }, search]).element.children
  expect([...bands].map(band => (band as HTMLElement).style.backgroundColor)).toEqual(['red', ''])
})

test('the page ends above a widget whose code is on its way', async () => {
  code.GoodsList = undefined
  const page = draw(['Text', 'GoodsList', 'Notice'])
  expect(page.text()).toBe('Text1')
  code.GoodsList = widget
  await page.vm.$nextTick()
  expect(page.text()).toBe('Text1GoodsList2Notice3')
})

test('under each notice stands the way to the lottery, for which the page keeps its place', async () => {
  const page = draw(['Text', 'Notice', 'Text', 'Notice'], { lotteryBanner: null })
  expect(page.text()).toBe('Text1Notice2')
  await page.setProps({ lotteryBanner: { enable: 1, image: '/lottery.png' } })
  expect(page.findAll('img')).toHaveLength(2)
  await page.get('img').trigger('click')
  expect(page.emitted('lotteryBannerClick')).toHaveLength(1)
})

test('orders and tools are left to the member\'s drawer', () => {
  const text = (words: string) => ({ componentName: 'Text', text: words })
  expect(draw(['MemberMyOrder', 'GraphicNav', text('我的订单'), text('推荐')], { collapseToMemberDrawer: true }).text()).toBe('Text4')
})
