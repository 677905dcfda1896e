// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import type { followable } from '@/common/page/links'
import { diyRedirectTo } from '@/common/page/navigation'
import { openLogin } from '@/common/login/session'
import { setComponentRefresh, setGlobalStoreInfo } from '@/store/state'
import { openPage } from '@/testing/openPage'
import type { StoreInfo } from '@/types/store'
import { entryBox, itemBox, textBox, useWidgetData, useWidgetLink } from './frame'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), diyRedirectTo: vi.fn() }))
vi.mock('@/common/login/session', async original => ({ ...await original<object>(), openLogin: vi.fn() }))

test('boxes are round only when the layout says so, and have a shadow or a stroke of its colour', () => {
  const entry = { componentName: 'Text', componentBgColor: 'red', topAroundRadius: 5, elementAngle: 'round', bottomElementAroundRadius: 4 }
  expect(entryBox(entry)).toEqual({ backgroundColor: 'red' })
  expect(entryBox({ ...entry, componentAngle: 'round' }).borderRadius).toMatch(/^calc\(10 .*calc\(0 /)
  // Cards have round corners of their own, which a layout with square ones takes away.
  expect(itemBox({ ...entry, elementAngle: 'right' }).borderRadius).toBe(0)
  expect(itemBox({ ...entry, ornament: { type: 'stroke', color: 'blue' } })).toMatchObject({ borderStyle: 'solid', borderColor: 'blue' })
  expect(itemBox({ ...entry, ornament: { type: 'shadow', color: 'blue' } }).boxShadow).toMatch(/^0 0 calc\(10 .* blue$/)
})

test.each([['#1c1c25', true], ['#fff1ec', false], ['', false]])('words in an item with the ground "%s" are light: %s', (elementBgColor, light) => {
  expect('--text' in itemBox({ componentName: 'Article', elementBgColor })).toBe(light)
})

test.each([
  ['#1c1c25', '#ffffff', true], ['#ffffff', '#1c1c25', false], ['', '#1c1c25', true], ['transparent', '#1c1c25', true], ['', undefined, false],
])('words in a box of "%s" on a band of "%s" are light: %s', (componentBgColor, pageBgColor, light) => {
  expect('--text' in textBox({ componentName: 'MemberMyOrder', componentBgColor, pageBgColor })).toBe(light)
})

test('a widget loads again after each refresh and each change of the store, and only its newest answer counts', async () => {
  const requests: { resolve: (reply: { data: string }) => void, reject: (failure: Error) => void }[] = []
  const fetch = () => new Promise<{ data: string }>((resolve, reject) => void requests.push({ resolve, reject }))
  const { used: widget, show, hide } = openPage(() => useWidgetData(fetch, 'nothing'))
  setComponentRefresh()
  await flushPromises()
  requests[1]!.resolve({ data: 'second' })
  requests[0]!.resolve({ data: 'first' })
  await flushPromises()
  expect(widget).toMatchObject({ data: 'second', loading: false, failed: false })

  setGlobalStoreInfo({ store_id: 7 } as StoreInfo)
  await flushPromises()
  requests[2]!.reject(new Error('offline'))
  await flushPromises()
  expect(widget).toMatchObject({ data: 'second', loading: false, failed: false })

  hide()
  setComponentRefresh()
  setComponentRefresh()
  await flushPromises()
  expect(requests).toHaveLength(3)
  show()
  await flushPromises()
  expect(requests).toHaveLength(4)
})

test('a first load or a new question that fails can be tried again, and a failed refresh keeps the data', async () => {
  let data: string | null | undefined
  const { used: widget } = openPage(() => useWidgetData(async () => ({ data }), 'nothing'))
  expect([widget.loading, widget.failed]).toEqual([true, false])
  await flushPromises()
  expect([widget.loading, widget.failed]).toEqual([false, true])

  data = 'goods'
  const again = widget.load()
  expect(widget.loading).toBe(true)
  await again
  data = undefined
  setComponentRefresh()
  await flushPromises()
  expect(widget).toMatchObject({ data: 'goods', loading: false, failed: false })

  await widget.load()
  expect(widget).toMatchObject({ loading: false, failed: true })

  data = null
  await widget.load()
  expect(widget).toMatchObject({ data: 'nothing', failed: false })
})

test('a refusal counts as failed only if the widget still has the data of an earlier question', async () => {
  const refused = { outcome: 'refused' } as const
  const replies = [refused, { data: 'goods' }, refused, refused]
  const { used: widget } = openPage(() => useWidgetData(async () => replies.shift()!, ''))
  await flushPromises()
  expect(widget).toMatchObject({ data: '', loading: false, failed: false })
  await widget.load()
  setComponentRefresh()
  await flushPromises()
  expect(widget).toMatchObject({ data: 'goods', failed: false })
  await widget.load()
  expect(widget.failed).toBe(true)
})

test('a retry that succeeds makes the other failed widgets try again, too', async () => {
  const answers: string[] = []
  const { used: widgets } = openPage(() => ['', ''].map(initial => useWidgetData(async () => ({ data: answers[0] }), initial)))
  await flushPromises()
  answers.push('goods')
  await widgets[0]!.load()
  await flushPromises()
  expect(widgets[1]).toMatchObject({ data: 'goods', failed: false })
})

test.each([
  ['pages_tool/member/index', '/pages_tool/order/list', true],
  ['pages_tool/member/index', undefined, false],
  ['pages_tool/index/index', '/pages_tool/order/list', false],
])('on %s a guest who follows a link to %s logs in first: %s', (route, wap_url, first) => {
  vi.mocked(openLogin).mockClear()
  vi.mocked(diyRedirectTo).mockClear()
  const link = openPage(useWidgetLink, { route }).used({ name: 'MOBILE', wap_url }) as ReturnType<typeof followable>
  link.onClick(new Event('click'))
  expect([openLogin, diyRedirectTo].map(way => vi.mocked(way).mock.calls.length)).toEqual(first ? [1, 0] : [0, 1])
})
