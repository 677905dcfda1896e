// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { diyRedirectTo } from '@/common/page/navigation'
import { placeOnPage } from '@/testing/openPage'
import type { DiyGraphicNavEntry } from '@/types/diy'
import DiyGraphicNav from './DiyGraphicNav.vue'

vi.mock('@/common/page/navigation', async load => ({ ...await load<object>(), diyRedirectTo: vi.fn() }))
beforeEach(() => void (globalThis.shellScript = { onSizeChange: () => () => {} }))

const show = (entry: Partial<DiyGraphicNavEntry>) =>
  placeOnPage(DiyGraphicNav, { props: { value: { componentName: 'GraphicNav', ...entry } } }).view
const entries = (count: number) => Array.from({ length: count }, (_, index) => ({ title: `第${index}个`, iconType: 'img', link: { wap_url: `/${index}` } }))

test.each([
  [10, 1, 2, 'circle', 2],
  [10, 1, 2, 'hide', 0],
  [5, 2, 1, 'circle', 0],
])('%d entries, with %d rows of five on a page, fill %d pages; with the setting "%s" there are %d marks', (count, pageCount, pages, type, marks) => {
  const view = show({ showStyle: 'pageSlide', rowCount: 5, pageCount, carousel: { type }, list: entries(count) })
  expect(view.findAll('.van-swipe-item')).toHaveLength(pages)
  expect(view.findAll('.marks i')).toHaveLength(marks)
})

test('an entry leads to its link, even if the layout has no settings for its looks', async () => {
  await show({ list: entries(2) }).findAll('a')[1]!.trigger('click')
  expect(diyRedirectTo).toHaveBeenCalledWith({ wap_url: '/1' })
})
