// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { reactive } from 'vue'
import { openPage } from '@/testing/openPage'
import { refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { useEscortList } from './useEscortList'

const LISTS = '/api/goods/memberDlGoodsLists'
const below = [{ category_id: 31, category_name: '排位', image: '' }, { category_id: 32, category_name: '娱乐', image: '' }]
const pageOf = (page: number, count = 10) => ({ list: Array.from({ length: count }, (_, at) => ({ goods_id: page * 100 + at })) })

let shop: ScriptedShop
beforeEach(() => {
  shop = scriptShop()
  shop.answers[LISTS] = ({ page }) => pageOf(Number(page))
})

async function open(known: object = {}) {
  const section = reactive({
    category: { category_id: 3, category_name: '峰境', image: '', child_list: below }, value: { componentName: 'GoodsCategory', template: 2, sortWay: 'price' },
    active: true, selected: true, ...known,
  })
  const opened = openPage(() => useEscortList(section))
  await flushPromises()
  return { ...opened, section, escorts: opened.used }
}
type Opened = Awaited<ReturnType<typeof open>>
const asked = () => shop.sent(LISTS).map(({ page, category_id }) => `${category_id}:${page}`)

test('a category loads nothing before the member sees it, and then asks in the order that the layout names', async () => {
  const { section } = await open({ active: false })
  expect(asked()).toEqual([])
  section.active = true
  await flushPromises()
  expect(shop.sent(LISTS)).toMatchObject([{ page: '1', page_size: '10', goods_state: '1', category_id: '3', order: 'discount_price', sort: 'asc' }])
})

test('a short page isn\'t the last one where the shop names a later one', async () => {
  shop.answers[LISTS] = ({ page }) => ({ ...pageOf(Number(page), 3), page_count: 2 })
  const { escorts } = await open()
  await escorts.list.more()
  await escorts.list.more()
  expect([asked(), escorts.list.items.length, escorts.list.ended]).toEqual([['3:1', '3:2'], 6, true])
})

test('a page that failed is the next one to load', async () => {
  const { escorts } = await open()
  shop.answers[LISTS] = () => refuse('稍等')
  await escorts.list.more()
  expect(shop.toasts).toEqual(['稍等'])
  shop.answers[LISTS] = ({ page }) => pageOf(Number(page))
  await escorts.list.more()
  expect([asked(), escorts.list.items.length]).toEqual([['3:1', '3:2', '3:2'], 20])
})

test.each([
  ['its category is chosen again', ({ section }: Opened) => void (section.selected = true)],
  ['its page is shown again', ({ show }: Opened) => show()],
])('a first page that failed is asked for again when %s', async (_, comeBack) => {
  shop.answers[LISTS] = () => refuse('稍等')
  const opened = await open()
  opened.section.selected = false
  await flushPromises()
  shop.answers[LISTS] = ({ page }) => pageOf(Number(page))
  comeBack(opened)
  await flushPromises()
  expect([asked(), opened.escorts.list.items.length]).toEqual([['3:1', '3:1'], 10])
})

test('a voice ends when its escort is no longer in the list, since its button is gone', async () => {
  const { escorts } = await open()
  const { voice } = escorts
  globalThis.shellScript!.openSound = () => ({ play() {}, pause() {}, release() {} })
  voice.toggle(101, 'a.mp3')
  escorts.choose(0)
  await flushPromises()
  expect(voice.state.key).toBe(101)
  shop.answers[LISTS] = () => pageOf(7)
  escorts.choose(1)
  await flushPromises()
  expect(voice.state.key).toBeUndefined()
})

test('a tap on a filter while a page loads starts a new list, and the late page is dropped', async () => {
  const { escorts } = await open()
  const waiting = shop.hold(LISTS)
  void escorts.list.more()
  escorts.choose(1)
  waiting[1]!(pageOf(7, 1))
  waiting[0]!(pageOf(2))
  await flushPromises()
  expect([asked(), escorts.list.items.map(({ goods_id }) => goods_id)]).toEqual([['3:1', '3:2', '32:1'], [700]])
})

test('a member who comes back from a profile finds all pages of the list again', async () => {
  const { escorts, show } = await open()
  await escorts.list.more()
  show()
  expect(escorts.list.items).toHaveLength(20)
  await flushPromises()
  expect([asked(), escorts.list.items.length]).toEqual([['3:1', '3:2', '3:1', '3:2'], 20])
})

test.each([
  [{ show_reward: '0', show_voice_preview: null }, { show_recent_orders: true, show_voice_preview: false, show_reward: false }],
  [undefined, { show_recent_orders: true, show_voice_preview: true, show_reward: true }],
])('%o shows %o', async (display_config, shown) => {
  shop.answers[LISTS] = () => ({ ...pageOf(1, 1), display_config })
  expect((await open()).escorts.displayConfig).toEqual(shown)
})
