// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { setInitStatus, store } from '@/store/state'
import { openPage } from '@/testing/openPage'
import { interrupt, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { useDiyPage, type DiyPage } from './useDiyPage'

const LAYOUT = '/api/diyview/info'
let shop: ScriptedShop

beforeEach(() => {
  setInitStatus(true)
  shop = scriptShop()
  shop.answers[LAYOUT] = () => layout('Text')
})

const layout = (...kinds: string[]) =>
  ({ value: JSON.stringify({ global: { title: '周末活动' }, value: kinds.map(componentName => ({ componentName })) }) })
const kindsOf = (diy: DiyPage) => diy.diyData.value?.map(({ componentName }) => componentName)

const open = (name = 'DIY_VIEW_INDEX', query = {}) =>
  openPage(() => useDiyPage({ name }), { route: 'pages_tool/index/index', query, title: '首页' })

test.each([
  ['DIY_VIEW_INDEX', {}, ['0', 'DIY_VIEW_INDEX']],
  ['DIY_VIEW_INDEX', { name: 'SPRING' }, ['0', 'SPRING']],
  ['', { id: '12' }, ['12', '']],
])('the page %j opened with %j asks for %j', (name, query, [id, wanted]) => {
  open(name, query)
  expect(shop.sent(LAYOUT)).toEqual([expect.objectContaining({ id, name: wanted })])
})

test('the layout asked for last counts, whichever comes first', async () => {
  const layouts = shop.hold(LAYOUT)
  const { page, used: diy, show } = open()
  show()
  layouts[1]!(layout('Text'))
  await flushPromises()
  layouts[0]!(layout('Notice'))
  await flushPromises()
  expect([kindsOf(diy), diy.loading, page.title]).toEqual([['Text'], false, '周末活动'])
})

test.each([
  ['no answer', undefined, ['Text']],
  ['a web page', interrupt, ['Text']],
  ['a broken layout', () => ({ value: '{"global":' }), ['Text']],
  ['no layout', () => ({ value: '' }), ['Text']],
  ['a refusal', () => refuse(), undefined],
])('a good page that then gets %s shows %j', async (_, reply, shown) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { used: diy, show } = open()
  await flushPromises()
  shop.answers[LAYOUT] = reply
  show()
  await flushPromises()
  expect([kindsOf(diy), diy.loading]).toEqual([shown, false])
  expect(shop.toasts.includes('未配置自定义页面数据')).toBe(!shown)
})

test.each([
  ['accepts without a layout', () => null, '未配置自定义页面数据'],
  ['accepts with an empty text', () => ({ value: '' }), '未配置自定义页面数据'],
  ['accepts with an empty layout', () => ({ value: '{}' }), '未配置自定义页面数据'],
  ['refuses', () => refuse('页面不存在'), '未配置自定义页面数据'],
  ['can\'t be reached', undefined, ''],
])('if the shop %s, a page without widgets shows the fault itself', async (_, reply, fault) => {
  shop.answers[LAYOUT] = reply
  const { used: diy } = open()
  await flushPromises()
  expect([diy.fault, diy.loading, shop.toasts]).toEqual([fault, false, []])
})

test.each([
  ['DIY_VIEW_INDEX', { name: 'SPRING', source_member: '7' }, ['Text']],
  ['DIY_VIEW_MEMBER_INDEX', { id: '12', source_member: '7' }, ['Text']],
  ['', { id: '12', source_member: '7' }, undefined],
])('where the shop has removed the layout of a link, the page %j opened with %j shows %j', async (own, query, shown) => {
  shop.answers[LAYOUT] = ({ id, name }) => id === '0' && name === own ? layout('Text') : refuse()
  const { used: diy, page } = open(own, query)
  await flushPromises()
  expect([kindsOf(diy), diy.loading]).toEqual([shown, false])
  expect(page.query).toEqual(shown ? { source_member: '7' } : query)
})

test('pulling down loads a missing layout; if there is one, only the widgets renew', async () => {
  delete shop.answers[LAYOUT]
  const { used: diy, pullDown } = open()
  await flushPromises()
  expect(diy.loading).toBe(false)
  shop.answers[LAYOUT] = () => layout('Text')
  pullDown()
  await flushPromises()
  expect(kindsOf(diy)).toEqual(['Text'])

  const refreshed = store.componentRefresh
  pullDown()
  expect([shop.asked.length, store.componentRefresh - refreshed]).toEqual([2, 1])
})

test('pulling down makes up for a site configuration that didn\'t come at the start', async () => {
  const { pullDown } = open()
  await flushPromises()
  setInitStatus(false)
  pullDown()
  expect(shop.asked.map(({ path }) => path)).toEqual([LAYOUT, '/api/config/init'])
})

test.each([
  [[], true, false, true], [[], '1', false, '1'], [[], 0, true, true], [[], undefined, true, true],
  [['TopCategory'], 0, true, 0], [['Text'], undefined, true, undefined],
])('where a layout of %j sets the bottom navigation to %j, %j becomes %j', async (kinds, openBottomNav, before, after) => {
  shop.answers[LAYOUT] = () => ({ value: JSON.stringify({ global: { openBottomNav }, value: kinds.map(componentName => ({ componentName })) }) })
  const { used: diy } = openPage(() => useDiyPage({ openBottomNav: before }))
  await flushPromises()
  expect([diy.openBottomNav, diy.hasWidgets()]).toEqual([after, kinds.length > 0])
})

test('a page of category tabs alone says that nothing is there only once the shop has removed its layout', async () => {
  shop.answers[LAYOUT] = () => layout('TopCategory')
  const { used: diy, show } = open()
  await flushPromises()
  expect([diy.hasWidgets(), shop.toasts]).toEqual([true, []])
  shop.answers[LAYOUT] = () => refuse()
  show()
  await flushPromises()
  expect([diy.hasWidgets(), shop.toasts]).toEqual([false, ['未配置自定义页面数据']])
})

test('the member centre keeps its first layout and leaves its widgets alone', async () => {
  const refreshed = store.componentRefresh
  const { show } = open('DIY_VIEW_MEMBER_INDEX')
  await flushPromises()
  show()
  expect([shop.asked.length, store.componentRefresh - refreshed]).toEqual([1, 0])
})
