// @vitest-environment happy-dom
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { reactive } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { listeners, pageKey } from '@/shell/page'
import { setInitStatus, store } from '@/store/state'
import { useDiyPage, type DiyPage } from './useDiyPage'

const showToast = vi.fn()
/** One for each request, answered when the test says so. */
let asked: { url: string, fields: URLSearchParams, answer: (data: unknown) => void, fail: () => void }[]

enableAutoUnmount(afterEach)
beforeEach(() => {
  asked = []
  showToast.mockClear()
  setInitStatus(true)
  globalThis.shellScript = {
    showToast,
    request: ({ url, data }: { url: string, data: string }) => new Promise((resolve, reject) => {
      asked.push({ url, fields: new URLSearchParams(data), answer: body => resolve({ statusCode: 200, data: body }), fail: () => reject(new Error('offline')) })
    }),
  }
})

const layout = (...kinds: string[]) => ({
  code: 0, data: { value: JSON.stringify({ global: { title: '周末活动' }, value: kinds.map(componentName => ({ componentName })) }) },
})
const kindsOf = (diy: DiyPage) => diy.diyData.value?.map(({ componentName }) => componentName)

function open(name = 'DIY_VIEW_INDEX', query = {}) {
  const page = reactive({ route: 'pages_tool/index/index', query, shown: true, title: '首页', listeners: listeners() })
  let diy!: DiyPage
  mount({ setup: () => ((diy = useDiyPage({ name })), () => null) }, { global: { provide: { [pageKey as symbol]: page } } })
  const tell = (event: 'show' | 'pullDownRefresh') => page.listeners[event].forEach(run => run())
  return { page, diy, tell }
}
async function answer(request: number, reply: unknown) {
  asked[request]!.answer(reply)
  await flushPromises()
}

test.each([
  ['DIY_VIEW_INDEX', {}, ['0', 'DIY_VIEW_INDEX']],
  ['DIY_VIEW_INDEX', { name: 'SPRING' }, ['0', 'SPRING']],
  ['', { id: '12' }, ['12', '']],
])('the page %j opened with %j asks for %j', (name, query, [id, wanted]) => {
  open(name, query)
  expect([asked[0]!.fields.get('id'), asked[0]!.fields.get('name')]).toEqual([id, wanted])
})

test('the layout asked for last counts, whichever comes first', async () => {
  const { page, diy, tell } = open()
  tell('show')
  await answer(1, layout('Text'))
  await answer(0, layout('Notice'))
  expect([kindsOf(diy), diy.loading, page.title]).toEqual([['Text'], false, '周末活动'])
})

test.each([
  ['no answer', undefined, ['Text']],
  ['a web page', '<h1>502</h1>', ['Text']],
  ['a broken layout', { code: 0, data: { value: '{"global":' } }, ['Text']],
  ['no layout', { code: 0, data: { value: '' } }, ['Text']],
  ['a refusal', { code: -1, message: '', data: null }, undefined],
])('a good page that then gets %s shows %j', async (_, reply, shown) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { diy, tell } = open()
  await answer(0, layout('Text'))
  tell('show')
  if (reply) await answer(1, reply)
  else asked[1]!.fail()
  await flushPromises()
  expect([kindsOf(diy), diy.loading]).toEqual([shown, false])
  expect(showToast.mock.calls.some(([{ title }]) => title === '未配置自定义页面数据')).toBe(!shown)
})

test('pulling down fetches a layout that is missing, and else only what the widgets show', async () => {
  const { diy, tell } = open()
  asked[0]!.fail()
  await flushPromises()
  expect(diy.loading).toBe(false)
  tell('pullDownRefresh')
  await answer(1, layout('Text'))
  expect(kindsOf(diy)).toEqual(['Text'])

  const refreshed = store.componentRefresh
  tell('pullDownRefresh')
  expect([asked.length, store.componentRefresh - refreshed]).toEqual([2, 1])
})

test('pulling down makes up for a site configuration that didn\'t come at the start', async () => {
  const { tell } = open()
  await answer(0, layout('Text'))
  setInitStatus(false)
  tell('pullDownRefresh')
  expect(asked.map(({ url }) => url)).toEqual([expect.stringContaining('/api/diyview/info'), expect.stringContaining('/api/config/init')])
})

test('the member centre keeps its first layout and leaves its widgets alone', async () => {
  const refreshed = store.componentRefresh
  const { tell } = open('DIY_VIEW_MEMBER_INDEX')
  await answer(0, layout('Text'))
  tell('show')
  expect([asked.length, store.componentRefresh - refreshed]).toEqual([1, 0])
})
