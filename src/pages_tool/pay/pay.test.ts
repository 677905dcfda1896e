// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { newAttempt, note } from '@/common/payment/attempts'
import { setStorage } from '@/shell/phone/storage'
import { placeOnPage } from '@/testing/openPage'
import { interrupt, logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import CashierPage from './cashier.vue'
import SummaryPage from './index.vue'
import ResultPage from './result.vue'
import HandoverPage from './wx_pay.vue'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

const [INFO, STATUS] = ['/api/pay/info', '/api/pay/status'] as const
let shop: ScriptedShop
beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(redirectTo).mockClear()
  shop = scriptShop()
  shop.answers['/api/pay/type'] = () => ({ pay_type: 'wechatpay' })
  logIn(7)
})
afterEach(() => {
  localStorage.clear()
  vi.useRealTimers()
})

test.each([
  ['cashier', CashierPage, { out_trade_no: 'S1' }], ['summary', SummaryPage, { code: 'S1' }],
])('a bill whose answer gets lost on its way to the %s can be asked for again', async (_, page, query) => {
  shop.answers[INFO] = interrupt
  const { view } = placeOnPage(page, {}, { query })
  await flushPromises()
  shop.answers[INFO] = () => ({ out_trade_no: 'S1', pay_money: '9.00', pay_status: 0, pay_body: '耳机' })
  await view.get('.failed-load .main-button').trigger('click')
  await flushPromises()
  expect(view.text()).toContain('耳机')
  expect(redirectTo).not.toHaveBeenCalled()
})

test('a member who leaves the cashier before it has loaded the bill once more pays nothing', async () => {
  const bill = { out_trade_no: 'S1', pay_money: '9.00', pay_status: 0 }
  shop.answers[INFO] = () => bill
  const { view, leave } = placeOnPage(CashierPage, {}, { query: { out_trade_no: 'S1' } })
  await flushPromises()
  const waiting = shop.hold(INFO)
  await view.get('.main-button').trigger('click')
  await flushPromises()
  leave()
  waiting[0]!(bill)
  await flushPromises()
  expect([waiting.length, shop.count('/api/pay/pay')]).toEqual([1, 0])
})

test.each([[0, refuse], [5, () => ({ order_id: 5 })]])('a member who reloads the cashier after paying by phone is led to the result once the shop has the money, for the order %i', async (order_id, order) => {
  note({ ...newAttempt(), out_trade_no: 'S1', pay_type: 'wechatpay', phone: 'asked' })
  shop.answers[INFO] = () => ({ out_trade_no: 'S1', pay_money: '9.00', pay_status: 0, order_id })
  shop.answers['/api/order/detail'] = () => order()
  let pay_status = 0
  shop.answers[STATUS] = () => ({ pay_status })
  placeOnPage(CashierPage, {}, { query: { out_trade_no: 'S1' } })
  await vi.advanceTimersByTimeAsync(3000)
  expect(redirectTo).not.toHaveBeenCalled()
  pay_status = 2
  await vi.advanceTimersByTimeAsync(2000)
  expect(redirectTo).toHaveBeenCalledWith('/pages_tool/pay/result', { code: 'S1', paySource: '' }, 'redirectTo')
})

const handOver = (wx_alipay: string) => placeOnPage(HandoverPage, {}, { query: { out_trade_no: 'S1', wx_alipay } }).view

test('a link opens another site\'s payment page only after the member has read its host and tapped', async () => {
  const left: string[] = []
  globalThis.shellScript!.leaveClient = async (address: string) => void left.push(address)
  shop.answers[STATUS] = () => ({ pay_status: 0 })
  const view = handOver('https://pay.example.evil.test:8443/1?to=pay.example')
  await vi.advanceTimersByTimeAsync(3500)
  expect([left, view.get('h1').text(), view.find('[role=status]').exists()]).toEqual([[], 'pay.example.evil.test:8443', false])
  await view.get('button').trigger('click')
  expect([left, view.find('[role=status]').exists()]).toEqual([['https://pay.example.evil.test:8443/1?to=pay.example'], true])
  // When the member comes back, the page begins anew. It waits for a result only if the member has been to that payment page.
  const waits = (address: string) => handOver(address).find('[role=status]').exists()
  expect([waits(left[0]!), waits('https://pay.example/1')]).toEqual([true, false])
})

test('the wait for a payment goes on after lost answers, and ends when the shop has the money', async () => {
  const answers = [interrupt, () => ({ pay_status: 0 }), undefined, () => ({ pay_status: 0 }), () => ({ pay_status: 2 })]
  const { request } = globalThis.shellScript!
  globalThis.shellScript!.request = (...asked: never[]) => {
    shop.answers[STATUS] = answers.shift()
    return request!(...asked)
  }
  handOver('https://pay.example/1')
  await vi.advanceTimersByTimeAsync(3500)
  expect(redirectTo).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(5000)
  expect([shop.count(STATUS), vi.mocked(redirectTo).mock.calls]).toEqual([5, [['/pages_tool/pay/result', { code: 'S1' }, 'redirectTo']]])
})

test('the page doesn\'t wait for a bill that the shop doesn\'t know', async () => {
  globalThis.shellScript!.leaveClient = async () => {}
  shop.answers[STATUS] = () => refuse()
  const view = handOver('https://pay.example/1')
  await view.get('button').trigger('click')
  await vi.advanceTimersByTimeAsync(5000)
  expect([shop.count(STATUS), view.find('[role=status]').exists()]).toEqual([1, false])
})

test.each([[5, '查看订单'], [0, '充值记录']])('after a recharge, a link to the result of a bill with the order %i offers "%s"', async (order_id, way) => {
  setStorage('paySource', 'recharge')
  shop.answers[INFO] = () => ({ out_trade_no: 'S1', pay_money: '9.00', pay_status: 2, order_id })
  const { view } = placeOnPage(ResultPage, { global: { stubs: { QxGoodsRecommend: true } } }, { query: { code: 'S1' } })
  await flushPromises()
  expect(view.findAll('button').map(button => button.text())).toContain(way)
})
