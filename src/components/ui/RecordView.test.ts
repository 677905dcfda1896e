// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import { ask } from '@/common/ask'
import { useRecord } from '@/common/useRecord'
import { placeOnPage } from '@/testing/openPage'
import { refuse, scriptShop } from '@/testing/scriptedShop'
import RecordView from './RecordView.vue'

test('a record that can\'t be drawn offers another try, and is drawn after it has loaded anew', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const source = reactive({ data: { list: undefined as string[] | undefined }, loading: false, failed: false, load: vi.fn() })
  const { view } = placeOnPage(RecordView as never, {
    props: { source } as never, slots: { default: ({ data }: { data: { list: string[] } }) => data.list.map(name => h('p', name)) } as never,
  })
  await nextTick()
  expect(view.text()).toContain('加载失败')
  source.load.mockImplementation(async () => void (source.data = { list: ['西湖店'] }))
  await view.get('.main-button').trigger('click')
  await nextTick()
  expect(view.text()).toBe('西湖店')
})

test.each([
  ['the shop has none', () => null, '暂无卡片'],
  ['the shop refuses it', () => refuse('卡片已下架'), '卡片已下架重新加载'],
  ['the answer gets lost', undefined, '加载失败，请稍后再试重新加载'],
])('a page without a record says why, if %s', async (_, answer, text) => {
  scriptShop().answers['/api/memberlevel/lists'] = answer
  const source = useRecord(() => ask('/api/memberlevel/lists', 'quiet'), () => {})
  const { view } = placeOnPage(RecordView as never, { props: { source, none: '暂无卡片' } as never })
  await source.load()
  await nextTick()
  expect(view.text()).toBe(text)
})

test('an error after the drawing, such as on a tap, leaves the record on the page', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { view } = placeOnPage(RecordView as never, {
    props: { source: { data: {}, loading: false, failed: false, load: vi.fn() } } as never,
    global: { config: { errorHandler: () => {} } },
    slots: { default: () => h('button', { onClick: () => { throw new Error('tap') } }, '西湖店') } as never,
  })
  await view.get('button').trigger('click')
  await nextTick()
  expect(view.text()).toBe('西湖店')
})
