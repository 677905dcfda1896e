// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { useDiyGroup } from '@/common/diy/diyGroup'
import { setComponentRefresh } from '@/store/state'
import { placeOnPage } from '@/testing/openPage'
import { refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { Category } from '@/types/category'
import DiyIndexPage from './DiyIndexPage.vue'

const TREE = '/api/goodscategory/tree'
const GOODS = '/api/goodssku/page'
const subcategories = (count: number) => Array.from({ length: count }, (_, at): Category => ({ category_id: 300 + at, category_name: `玩法${at}`, image: '' }))

let shop: ScriptedShop
beforeEach(() => {
  shop = scriptShop()
  shop.answers[TREE] = () => [
    { category_id: 72, category_name: '地铁护航', short_name: '护航', image: '' }, { category_id: 3, category_name: '峰境传说', image: '', child_list: subcategories(11) },
  ]
  shop.answers[GOODS] = ({ category_id }) => ({ list: [{ goods_id: Number(category_id), goods_name: `好物${category_id}`, goods_image: '' }] })
})

/** Stands for the page's widgets, and shows which kinds may be seen. */
const widgets = (search: boolean) => defineComponent(() => {
  const group = useDiyGroup()
  if (search) group.diyGroupPositionObj.add({ name: 'diySearch', originalVal: 50 })
  return () => h('b', `[${group.diyGroupShowModule.join()}]`)
})

async function open(slot: 'components' | 'default' = 'components', search = true, value = {}) {
  const content = widgets(search)
  const { view, ...rest } = placeOnPage(DiyIndexPage, { props: { value: { componentName: 'TopCategory', ...value } }, slots: { [slot]: () => h(content) } })
  await flushPromises()
  const tap = async (name: string) => {
    await view.findAll('button').find(button => button.text() === name)!.trigger('click')
    await vi.dynamicImportSettled()
    await flushPromises()
  }
  return { view, ...rest, tap, names: () => view.findAll('.index-tabs button').map(tab => tab.text()) }
}

test.each([
  ['a fixed search bar stays', 'components', true, '[Search]'],
  ['all widgets are hidden, if none is a fixed search bar', 'components', false, '[null]'],
  ['all widgets are hidden, even a fixed search bar, if they belong to the first tab alone', 'default', true, '[null]'],
] as const)('beside the goods of a category, %s', async (_, slot, search, shown) => {
  const { view, tap, names } = await open(slot, search)
  expect([names(), view.get('b').text()]).toEqual([['首页', '护航', '峰境传说'], '[]'])
  await tap('护航')
  expect([view.get('b').text(), view.get('h2').text()]).toEqual([shown, '好物72'])
  expect(shop.sent(GOODS)).toMatchObject([{ category_id: '72', category_level: '1', page: '1' }])
  view.vm.initPageIndex()
  await flushPromises()
  expect([view.get('b').text(), view.find('h2').exists()]).toEqual(['[]', false])
})

test('each category begins with its own goods, and a second tap loads them anew', async () => {
  const { view, tap } = await open()
  await tap('护航')
  const waiting = shop.hold(GOODS)
  await tap('护航')
  await tap('峰境传说')
  expect(view.find('h2').exists()).toBe(false)
  waiting[1]!({ list: [{ goods_id: 3, goods_name: '手办', goods_image: '' }] })
  waiting[0]!({ list: [{ goods_id: 72, goods_name: '坚果', goods_image: '' }] })
  await flushPromises()
  expect(view.findAll('h2').map(name => name.text())).toEqual(['手办'])
  // Eleven subcategories fill two pages of up to ten.
  expect(view.findAll('.page').map(page => page.findAll('a').length)).toEqual([10, 1])
})

test('a category whose goods are refused says so and can be tried again', async () => {
  shop.answers[GOODS] = () => refuse('分类已下架')
  const { view, tap } = await open()
  await tap('护航')
  expect([shop.toasts, view.get('.failed-load p').text()]).toEqual([['分类已下架'], '加载失败，请稍后再试'])
  shop.answers[GOODS] = () => ({ list: [] })
  await view.get('.failed-load button').trigger('click')
  await flushPromises()
  expect(view.text()).toContain('该分类下暂无商品')
})

test('a category\'s goods are renewed by pulling down and after the background, but not when other pages open and close', async () => {
  const { page, tap, hide, show, pullDown } = await open()
  const toBackground = () => page.listeners.hide.forEach(run => run())
  await tap('护航')
  for (const [happens, asked] of [[hide, 1], [show, 1], [pullDown, 2], [toBackground, 2], [show, 3]] as const) {
    happens()
    setComponentRefresh()
    await flushPromises()
    expect(shop.sent(GOODS)).toHaveLength(asked)
  }
})

test('categories that failed to load are there after a refresh', async () => {
  const tree = shop.answers[TREE]
  delete shop.answers[TREE]
  const { names } = await open('components', true, { title: '推荐' })
  expect(names()).toEqual(['推荐'])
  shop.answers[TREE] = tree
  setComponentRefresh()
  await flushPromises()
  expect(names()).toHaveLength(3)
})

test.each([
  [20, '#dc3319', '#606266', ['#dc3319', '#606266'], '#dc3319'],
  [21, '#dc3319', '#606266', ['#ffffff', '#ffffff'], '#ffffff'],
  [21, '#e8ca70', '#cccccc', ['#e8ca70', '#cccccc'], '#e8ca70'],
  [21, '', '#606266', ['#ffffff', '#ffffff'], 'transparent'],
])('scrolled by %dpx, on a bar that turns dark, tabs of the colours "%s" and "%s" are drawn as %j, with a line of %s', async (
  scrollTop, selectColor, noColor, colours, line,
) => {
  const value = { componentName: 'TopCategory', componentBgColor: '#ffffff', selectColor, noColor }
  const { view } = placeOnPage(DiyIndexPage, { props: { value, scrollTop, diyGlobal: { topNavBg: 1, topNavColor: '#1c1c25' } } })
  await flushPromises()
  const looks = view.findAll<HTMLElement>('.index-tabs span').slice(0, 2).map(({ element }) => element.style)
  expect([looks.map(({ color }) => color), looks[0]!.getPropertyValue('--mark')]).toEqual([colours, line])
})
