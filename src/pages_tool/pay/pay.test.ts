// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { placeOnPage } from '@/testing/openPage'
import { interrupt, logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import CashierPage from './cashier.vue'
import SummaryPage from './index.vue'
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

test('the wait for a payment outlives lost answers, sends the member off once, and ends when the shop has his money', async () => {
  const answers = [interrupt, () => ({ pay_status: 0 }), undefined, () => ({ pay_status: 0 }), () => ({ pay_status: 2 })]
  const left: string[] = []
  globalThis.shellScript!.leaveClient = async (address: string) => void left.push(address)
  const { request } = globalThis.shellScript!
  globalThis.shellScript!.request = (...asked: never[]) => {
    shop.answers[STATUS] = answers.shift()
    return request!(...asked)
  }
  const { view } = placeOnPage(HandoverPage, {}, { query: { out_trade_no: 'S1', wx_alipay: 'https://pay.example/1' } })
  await vi.advanceTimersByTimeAsync(3500)
  expect([left, view.find('[role=status]').exists(), vi.mocked(redirectTo).mock.calls]).toEqual([['https://pay.example/1'], true, []])
  await vi.advanceTimersByTimeAsync(5000)
  expect([shop.count(STATUS), vi.mocked(redirectTo).mock.calls]).toEqual([5, [['/pages_tool/pay/result', { code: 'S1' }, 'redirectTo']]])
})

test('nobody waits for a bill that the shop doesn\'t know', async () => {
  shop.answers[STATUS] = () => refuse()
  const { view } = placeOnPage(HandoverPage, {}, { query: { out_trade_no: 'S1', wx_alipay: 'https://pay.example/1' } })
  await vi.advanceTimersByTimeAsync(5000)
  expect([shop.count(STATUS), view.find('[role=status]').exists()]).toEqual([1, false])
})
