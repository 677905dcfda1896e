// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { defineComponent, h, nextTick, shallowRef } from 'vue'
import { expect, test } from 'vitest'
import { pageKey, type Page } from '@/shell/page'
import { useStickyHead } from './diyGroup'

type HeadName = Parameters<typeof useStickyHead>[0]

/** A bar of a page, by its height and its place in the layout. */
function bar(page: Page, name: HeadName, height: number, moduleIndex?: number) {
  const element = shallowRef<HTMLElement | null>({ getBoundingClientRect: () => ({ width: 390, height }) } as HTMLElement)
  let head!: ReturnType<typeof useStickyHead>
  const drawn = mount(defineComponent(() => {
    head = useStickyHead(name, element, moduleIndex)
    return () => h('i')
  }), { global: { provide: { [pageKey as symbol]: page } } })
  return { drawn, element, get top() { return head.top.value }, get height() { return head.height.value } }
}

test.each([
  ['below', 0, { search: 104, tabs: 64 }],
  ['above', 3, { search: 64, tabs: 114 }],
])('a search bar %s the tabs', (_, tabsIndex, tops) => {
  globalThis.shellScript = { onSizeChange: () => () => {} }
  const page = {} as Page
  const search = bar(page, 'diySearch', 50, 1)
  expect(search.top).toBe(0)
  const nav = bar(page, 'qxNavbar', 64)
  const tabs = bar(page, 'diyIndexPage', 40, tabsIndex)
  const goods = bar(page, 'diyManyGoodsList', 44, 5)
  expect({ search: search.top, tabs: tabs.top }).toEqual(tops)
  expect([nav.top, goods.top, search.height]).toEqual([0, 154, 50])

  nav.drawn.unmount()
  expect(goods.top).toBe(90)
})

test('each list has a row of its own, which counts while it is drawn', async () => {
  globalThis.shellScript = { onSizeChange: () => () => {} }
  const page = {} as Page
  const [first, second] = [bar(page, 'diyManyGoodsList', 44, 1), bar(page, 'diyManyGoodsList', 60, 2)]
  const search = bar(page, 'diySearch', 50)
  expect([first.height, second.height, first.top, second.top]).toEqual([44, 60, 50, 50])

  const { value: drawn } = search.element
  search.element.value = null
  await nextTick()
  expect(first.top).toBe(0)
  search.element.value = drawn
  await nextTick()
  expect(first.top).toBe(50)
})

test('each page has bars of its own', () => {
  globalThis.shellScript = { onSizeChange: () => () => {} }
  bar({} as Page, 'qxNavbar', 64)
  const other = bar({} as Page, 'diySearch', 50, 1)
  expect(other.top).toBe(0)
})
