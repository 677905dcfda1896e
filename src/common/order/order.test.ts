// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { openPage } from '@/testing/openPage'
import { interrupt, logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { OrderData, OrderGoods, OrderRow } from '@/types/order'
import { leaveFor } from '../page/navigation'
import { ask, lost, type Reply } from '../ask'
import { refundButton, stateIcon } from './order'
import { useOutcome } from './outcome'
import { refundIs } from './refunds'
import { useOrderActions } from './useOrderActions'
import { useOrderList } from './useOrderList'
import { useOrderRecord } from './useOrderRecord'

vi.mock('../page/navigation', async original => ({ ...await original<object>(), leaveFor: vi.fn() }))

let shop: ScriptedShop
const questions: string[] = []
beforeEach(() => {
  shop = scriptShop()
  questions.length = 0
  globalThis.shellScript!.showModal = async ({ content }: { content: string }) => ({ confirm: questions.push(content) > 0 })
  logIn(7)
})

const row = (known: Partial<OrderRow> = {}) => ({ order_id: 3, adjust_money: '0.00', pay_money: '95.00', ...known }) as OrderRow

test('an order whose price the shop has changed asks before it is paid for', async () => {
  shop.answers['/api/order/pay'] = () => 'S1'
  const { used: operate } = openPage(() => useOrderActions(() => {}, ref()))
  await operate('orderPay', row())
  expect([shop.sent('/api/order/pay')[0]!.order_ids, questions]).toEqual(['3', []])
  await operate('orderPay', row({ adjust_money: '-5.00' }))
  expect(questions).toEqual(['商家已将支付金额调整为95.00元，是否继续支付？'])
})

test.each([
  ['closed', 'orderClose', (): unknown => null, 0, []],
  ['not closed', 'orderClose', (): unknown => refuse('已付款'), 0, ['关闭失败，已付款']],
  ['closed without an answer', 'orderClose', undefined, -1, []],
  ['not closed, nor answered', 'orderClose', undefined, 0, ['关闭失败，网络异常，请稍后再试']],
  ['not received', 'memberTakeDelivery', (): unknown => refuse('还没发货'), 3, ['还没发货']],
  ['received without an answer', 'memberTakeDelivery', undefined, 10, ['操作成功']],
] as const)('%s: the page says how the step has ended, and loads the order again', async (_, action, answer, order_status, toasts) => {
  Object.assign(shop.answers, { '/api/order/close': answer, '/api/order/takedelivery': answer, '/api/order/detail': () => ({ order_status }) })
  const changed = vi.fn()
  const { used: operate } = openPage(() => useOrderActions(changed, ref()))
  await operate(action, row())
  expect([changed.mock.calls.length, shop.toasts]).toEqual([1, toasts])
})

test('a step that ends after the member has left its page renews the page that they see', async () => {
  const closing = shop.hold('/api/order/close')
  const left = openPage(() => useOrderActions(() => {}, ref()))
  void left.used('orderClose', row())
  await flushPromises()
  left.hide()
  shop.answers['/api/order/detail'] = () => ({ order_status: 0 })
  const { used: order } = openPage(() => useOrderRecord<'/api/order/detail'>(
    () => ask('/api/order/detail', { order_id: 3, merchant_trade_no: '' }), '没有'))
  await flushPromises()
  shop.answers['/api/order/detail'] = () => ({ order_status: -1 })
  closing[0]!(null)
  await flushPromises()
  expect(order.data!.order_status).toBe(-1)
})

test('a list opened for one order asks for it once; a refused page is a failed one', async () => {
  const { used: orders, show } = openPage(useOrderList, { query: { order_id: '3', status: 'waitpay' } })
  await flushPromises()
  // After a lost answer the list still asks for the one order.
  shop.asked.length = 0
  shop.answers['/api/order/lists'] = () => ({ list: [row()], auto_close: 60 })
  await orders.list.more()
  expect(orders.list.items).toMatchObject([{ order_id: 3, auto_close: 60 }])
  show()
  await flushPromises()
  expect(shop.sent('/api/order/lists').map(({ order_id, order_status }) => [order_id, order_status])).toEqual([['3', 'waitpay'], ['0', 'waitpay']])
  shop.answers['/api/order/lists'] = () => refuse('忙')
  orders.ontabtap('all')
  await flushPromises()
  expect([orders.list.failed, orders.list.empty]).toEqual([true, false])
})

test('a search stays while something else is typed, and ends when the field is emptied', async () => {
  shop.answers['/api/order/lists'] = () => ({ list: [row()], auto_close: 60 })
  const { used: orders, show } = openPage(useOrderList)
  const seeks = async (typed: string, act: () => void) => {
    orders.searchText = typed
    act()
    await flushPromises()
    return shop.sent('/api/order/lists').at(-1)!.searchText
  }
  expect([
    await seeks('耳机', orders.search), await seeks('键', () => orders.ontabtap('waitsend')), await seeks('', () => orders.ontabtap('waitpay')),
    await seeks('耳机', orders.search), await seeks(' ', show), await seeks('耳机', orders.search), await seeks('', () => {}),
  ]).toEqual(['耳机', '耳机', '', '耳机', '', '耳机', ''])
})

test('an order that isn\'t the member\'s leads back to their orders; one that didn\'t load, or needs a login, can be tried again', async () => {
  vi.useFakeTimers()
  const refused = (code: number): Reply<never> => ({ outcome: 'refused', code, message: '', detail: null, told: code < -1 })
  let reply: Reply<never> = lost
  const { used: record } = openPage(() => useOrderRecord<'/api/order/package'>(async () => reply, '没有'))
  await flushPromises()
  expect([record.failed, shop.toasts]).toEqual([true, []])
  for (const code of [-10009, -3]) {
    reply = refused(code)
    await record.load()
    expect([record.failed, shop.toasts]).toEqual([true, []])
  }
  reply = refused(-1)
  await record.load()
  expect(record.loading).toBe(true)
  await vi.advanceTimersByTimeAsync(1000)
  expect([shop.toasts, vi.mocked(leaveFor).mock.calls]).toEqual([['没有'], [['/pages_tool/order/list']]])
  vi.useRealTimers()
})

test.each([
  ['refused', () => refuse('已处理'), 1, { done: false, message: '已处理' }],
  ['lost on its way back', undefined, 1, { done: true }],
  ['lost behind a broken gateway', interrupt, 1, { done: true }],
  ['lost on its way there', undefined, 0, { done: false }],
] as const)('a step of a refund is %s: the state of the refund tells whether it was done', async (_, step, refund_status, outcome) => {
  shop.answers['/api/orderrefund/detail'] = () => ({ refund_status })
  shop.answers['/api/orderrefund/cancel'] = step
  const { used: outcomeOf } = openPage(useOutcome)
  expect(await outcomeOf(ask('/api/orderrefund/cancel', { order_goods_id: 301 }, 'quiet'), refundIs(301, 1))).toMatchObject(outcome)
})

test.each<[Partial<OrderData>, Partial<OrderGoods>, string | undefined]>([
  [{}, {}, '申请退款'],
  [{ order_status: 10 }, {}, '申请售后'],
  [{ promotion_type: 'blindbox' }, {}, undefined],
  [{ order_scene: 'cashier' }, {}, undefined],
  [{ is_enable_refund: 0 }, { refund_status: -1, refund_status_name: '退款失败' }, '退款失败'],
])('the refund button of an order %j with a line %j: %s', (order, line, text) =>
  expect(refundButton({ is_enable_refund: 1, order_scene: 'online', promotion_type: '', order_status: 3, ...order } as OrderData, { refund_status: 0, ...line } as OrderGoods)?.text)
    .toBe(text))

test('a broken state has no picture', () => expect(stateIcon({ order_status_action: '{' } as OrderData)).toBe(''))
