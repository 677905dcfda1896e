// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { leaveForAddress, redirectTo } from '@/common/page/navigation'
import { getStorage } from '@/shell/phone/storage'
import { placeOnPage } from '@/testing/openPage'
import { logIn, logOut, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { MemberServiceCard, ServiceCardItem } from '@/types/serviceCard'
import PickGoods from './pick_goods.vue'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), leaveForAddress: vi.fn(), redirectTo: vi.fn() }))

const DETAIL = '/cardservice/api/membercard/detail'
const item = (item_id: number, fields: Partial<ServiceCardItem> = {}) =>
  ({ item_id, card_id: 5, sku_name: `商品${item_id}`, sku_image: '', num: 0, use_num: 0, stock: 50, goods_class: 1, ...fields }) as ServiceCardItem

let shop: ScriptedShop
let card: MemberServiceCard
beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  shop = scriptShop()
  logIn(7)
  card = { card_id: 5, card_type: 'commoncard', status: 1, total_num: 5, total_use_num: 2, card_item: [item(1), item(2, { goods_class: 4 }), item(3)] } as MemberServiceCard
  shop.answers[DETAIL] = () => card
})
afterEach(() => {
  logOut()
  vi.useRealTimers()
})

async function open(query: Record<string, string> = { card_id: '5' }) {
  const { view, show } = placeOnPage(PickGoods, {}, { route: 'pages_promotion/cardservice/card/pick_goods', query })
  await flushPromises()
  return {
    view, show,
    counts: () => view.findAll('input').map(({ element }) => element.value),
    /** Taps the plus of a line so many times. */
    async add(line: number, times: number) {
      for (let tap = 0; tap < times; tap++) await view.findAll('[aria-label="增加"]')[line]!.trigger('click')
    },
    button: () => view.get<HTMLButtonElement>('.page-submit'),
  }
}

test('goods that share a number of uses can\'t exceed it together, and services aren\'t listed', async () => {
  const page = await open()
  expect([page.counts(), page.button().element.disabled]).toEqual([['0', '0'], true])
  await page.add(0, 2)
  await page.add(1, 3)
  expect(page.counts()).toEqual(['2', '1'])
  await page.button().trigger('click')
  vi.advanceTimersByTime(0)
  expect(vi.mocked(redirectTo).mock.calls).toEqual([['/pages_promotion/cardservice/card/pick_payment']])
  expect(getStorage('card_pick')).toEqual({ member_card_id: 5, member_card_item: '[{"item_id":1,"num":2},{"item_id":3,"num":1}]' })
})

test('the stock limits the choice, even if the card allows more', async () => {
  Object.assign(card, { card_type: 'timecard', card_item: [item(1, { stock: 2 }), item(2, { stock: 0 })] })
  const page = await open()
  await page.add(0, 3)
  await page.add(1, 1)
  expect([page.counts(), shop.toasts]).toEqual([['2', '0'], ['商品库存不足', '商品库存不足']])
})

test('nothing can be chosen from an invalid card, and the page says why it is invalid', async () => {
  Object.assign(card, { status: 0, invalid_reason: '已过期' })
  const page = await open()
  await page.add(0, 1)
  expect([page.counts(), page.view.text()]).toEqual([['0', '0'], expect.stringContaining('已过期')])
})

test('a choice is still there when the page is shown again, but is empty after a pick-up', async () => {
  const page = await open()
  await page.add(0, 3)
  page.show()
  await flushPromises()
  expect(page.counts()).toEqual(['3', '0'])
  card = { ...card, total_use_num: 5 }
  page.show()
  await flushPromises()
  await page.add(0, 1)
  expect(page.counts()).toEqual(['0', '0'])
})

test.each([
  ['no card', {}, '缺少card_id参数', 0],
  ['another member\'s card', { card_id: '6' }, '未获取到卡信息！', 1],
])('a link that names %s leads to the list of the member\'s own cards', async (_, query, reason, asked) => {
  shop.answers[DETAIL] = () => refuse('无权查看')
  await open(query as Record<string, string>)
  vi.advanceTimersByTime(1500)
  expect([shop.toasts, shop.count(DETAIL)]).toEqual([[reason], asked])
  expect(vi.mocked(leaveForAddress).mock.calls).toEqual([['/pages_promotion/cardservice/card/my_card']])
})
