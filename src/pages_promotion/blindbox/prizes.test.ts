// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { getStorage } from '@/shell/phone/storage'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import GoodsList from './goods_list.vue'
import MyPrize from './my_prize.vue'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

const BOXES = '/blindbox/api/blindbox/box'
const INFO = '/blindbox/api/goods/info'
let shop: ScriptedShop
beforeEach(() => {
  shop = scriptShop()
  logIn(7)
  vi.mocked(redirectTo).mockClear()
})

async function open(page: typeof MyPrize | typeof GoodsList) {
  const place = placeOnPage(page, {}, { query: { blindbox_id: '3' } })
  await flushPromises()
  return place
}

const prize = (blindbox_goods_id: number, is_dispatch: number) =>
  ({ blindbox_goods_id, is_dispatch, sku_id: 1511, sku_name: '马克杯', sku_image: '', create_time: 1, out_trade_no: `TV${blindbox_goods_id}`, order_id: 9 })

test('a prize is sent from here once; afterwards the button leads to its order', async () => {
  shop.answers[BOXES] = () => ({ list: [prize(31, 0), prize(32, 1)] })
  const { view, hide, show } = await open(MyPrize)
  const buttons = () => view.findAll('.card button')
  expect(buttons().map(button => button.text())).toEqual(['发货', '查看状态'])
  await buttons()[0]!.trigger('click')
  await flushPromises()
  expect(getStorage('blindOrderCreateData')).toEqual({ sku_id: '1511', num: 1, blindbox_goods_id: 31, out_trade_no: 'TV31' })
  await buttons()[1]!.trigger('click')
  expect(vi.mocked(redirectTo).mock.calls).toEqual([['/pages_promotion/blindbox/fill_address'], ['/pages_tool/order/list', { order_id: 9 }]])

  shop.answers[BOXES] = () => ({ list: [prize(31, 1), prize(32, 1)] })
  hide()
  show()
  await flushPromises()
  expect(buttons().map(button => button.text())).toEqual(['查看状态', '查看状态'])
})

test('a prize that was sent from another phone shows so after the tap, and no checkout opens', async () => {
  shop.answers[BOXES] = () => ({ list: [prize(31, 0)] })
  const { view } = await open(MyPrize)
  shop.answers[BOXES] = () => ({ list: [prize(31, 1)] })
  await view.find('.card button').trigger('click')
  await flushPromises()
  expect([view.find('.card button').text(), vi.mocked(redirectTo).mock.calls]).toEqual(['查看状态', []])
})

test('a member who has won several times is listed once for each win', async () => {
  const win = { nickname: '小满', headimg: '', create_time: 1, sku_name: '马克杯' }
  shop.answers[BOXES] = ({ diff }) => ({ list: diff === '2' ? [win, { ...win, create_time: 2 }, { ...win, sku_name: '棒球帽' }] : [] })
  const { view } = await open(MyPrize)
  expect(view.text()).toContain('暂无奖品~')
  await view.findAll('.tab-strip button')[1]!.trigger('click')
  await flushPromises()
  expect(view.findAll('.box-prize')).toHaveLength(3)
})

test('the picture of a won prize comes as the shop has stored it', async () => {
  globalThis.shellScript!.onNearness = (_: Element, tell: (near: boolean) => void) => (tell(true), () => {})
  shop.answers[BOXES] = () => ({ list: [{ ...prize(31, 0), sku_image: 'upload/cup.jpg' }] })
  const { view } = await open(MyPrize)
  expect(view.get('.box-prize img').attributes('src')).toMatch(/upload\/cup\.jpg$/)
})

test.each([
  ['prizes that the shop sends as a list are shown', [{ goods_id: 151, goods_name: '马克杯', price: '45.00' }], ['马克杯¥45.00'], []],
  ['prizes that the shop sends as a record, by the number of their goods, are shown, too', { 151: { goods_id: 151, goods_name: '马克杯', price: '45.00' } }, ['马克杯¥45.00'], []],
  ['a member who asks for the prizes of an unknown activity is told that there is none', undefined, [], ['暂无盲盒活动']],
])('%s', async (_, goods_list, shown, toasts) => {
  shop.answers[INFO] = () => goods_list ? { goods_list } : null
  const { view } = await open(GoodsList)
  expect([view.findAll('[role="link"]').map(card => card.text()), shop.toasts, view.text().includes('暂无数据')]).toEqual([shown, toasts, !goods_list])
})
