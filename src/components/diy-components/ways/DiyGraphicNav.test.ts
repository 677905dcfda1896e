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
  [10, 1, 'circle', 2, 2],
  [10, 1, 'hide', 2, 0],
  [5, 2, 'circle', 1, 0],
])('%d entries in pages of %d rows of five, marks "%s": %d pages, %d marks', (count, pageCount, type, pages, marks) => {
  const view = show({ showStyle: 'pageSlide', rowCount: 5, pageCount, carousel: { type }, list: entries(count) })
  expect(view.findAll('.van-swipe-item')).toHaveLength(pages)
  expect(view.findAll('.marks i')).toHaveLength(marks)
})

test('an entry leads to its link, even if the layout has no settings for its looks', async () => {
  await show({ list: entries(2) }).findAll('a')[1]!.trigger('click')
  expect(diyRedirectTo).toHaveBeenCalledWith({ wap_url: '/1' })
})
