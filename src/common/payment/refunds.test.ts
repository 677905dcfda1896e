// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { logIn, logOut, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { newAttempt, note, noteResultShown } from './attempts'
import { resumeRefunds } from './refunds'

let shop: ScriptedShop
const told = vi.fn<(modal: { content?: string }) => void>()

/** The member has cancelled a payment on the phone, and then paid in this way. */
function payAfter(pay_type: 'wechatpay' | 'alipay') {
  note({ ...newAttempt(), out_trade_no: 'S1', pay_type: 'wechatpay', phone: 'ended' })
  note({ ...newAttempt(), out_trade_no: 'S1', pay_type, phone: 'paid' })
  noteResultShown({ out_trade_no: 'S1' })
}

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  told.mockReset()
  shop = scriptShop()
  shop.answers['/api/pay/info'] = () => ({ out_trade_no: 'S1', pay_body: '白T恤', pay_money: '12.00', pay_status: 2 })
  shop.answers['/api/memberaccount/page'] = () => ({ list: [{ from_type: 'refund', remark: '白T恤 支付退回', create_time: Date.now() / 1000 }] })
  Object.assign(globalThis.shellScript!, { showModal: async (modal: object) => (told(modal), { confirm: true }) })
  logIn(7)
  payAfter('alipay')
})
afterEach(() => void vi.useRealTimers())

test('a payment that was cancelled and then made in the same way can only have been made once', async () => {
  localStorage.clear()
  payAfter('wechatpay')
  resumeRefunds()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(shop.asked).toEqual([])
})

test('a member who reloads after paying otherwise reads once that what the phone had paid as well is back', async () => {
  resumeRefunds()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(told.mock.calls.map(([{ content }]) => content)).toEqual(['「白T恤」已经付过款，重复支付的款项已退回余额'])
  expect(shop.count('/api/memberaccount/page')).toBe(1)
})

test('nobody looks for refunds after a logout; the next login goes on, once for each bill', async () => {
  resumeRefunds()
  logOut()
  await vi.advanceTimersByTimeAsync(3000)
  expect(shop.asked).toEqual([])
  for (const member of [7, 7]) {
    logOut()
    logIn(member)
    resumeRefunds()
  }
  await vi.advanceTimersByTimeAsync(2000)
  expect([told.mock.calls.length, shop.count('/api/memberaccount/page')]).toEqual([1, 1])
})
