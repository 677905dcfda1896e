// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { diyRedirectTo, redirectTo } from '@/common/page/navigation'
import { placeOnPage } from '@/testing/openPage'
import type { DiyGlobal, DiySearchEntry } from '@/types/diy'
import DiySearch from './DiySearch.vue'

vi.mock('@/common/page/navigation', async load => ({ ...await load<object>(), diyRedirectTo: vi.fn(), redirectTo: vi.fn() }))
beforeEach(() => {
  vi.clearAllMocks()
  globalThis.shellScript = { onSizeChange: (_: Element, tell: (size: object) => void) => (tell({ width: 375, height: 52 }), () => {}) }
})

async function show(entry: Partial<DiySearchEntry>, topNavColor?: string, global?: DiyGlobal) {
  const searchLink = { wap_url: '/pages_tool/member/qrcode' }
  const { view } = placeOnPage(DiySearch, {
    props: { value: { componentName: 'Search', iconType: 'img', imageUrl: 'a.png', pageBgColor: 'red', searchLink, ...entry }, topNavColor, global },
  })
  await flushPromises()
  return view
}

test.each([
  [1, '.words', 'search'], [2, '.words', 'search'], [2, 'img', 'search'], [3, '.button', 'search'], [3, 'img', 'link'],
])('in style %d a tap on the %s leads to the %s', async (searchStyle, part, target) => {
  await (await show({ searchStyle })).get(part).trigger('click')
  expect(vi.mocked(redirectTo).mock.calls).toEqual(target === 'search' ? [['/pages_tool/goods/search']] : [])
  expect(vi.mocked(diyRedirectTo).mock.calls).toEqual(target === 'link' ? [[{ wap_url: '/pages_tool/member/qrcode' }]] : [])
})

test('a fixed bar leaves its own height free in the page', async () => {
  expect((await show({ positionWay: 'fixed' })).attributes('style')).toContain('height: 52px')
  expect((await show({ positionWay: 'default' })).attributes('style')).toBeUndefined()
})

test.each([
  ['keeps its colour below a transparent title bar', 'transparent', 1, 'red'],
  ['takes the colour of a title bar that is no longer transparent', 'blue', 1, 'blue'],
  ['keeps its colour below a title bar that is never transparent', 'blue', 0, 'red'],
])('a fixed search bar %s', async (_, topNavColor, topNavBg, colour) => {
  const view = await show({ positionWay: 'fixed' }, topNavColor, { topNavBg })
  expect(view.get('.fixed').attributes('style')).toContain(`background-color: ${colour}`)
})
