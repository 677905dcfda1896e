// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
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
  shop.answers['/api/memberaccount/page'] = () => ({ list: [{ from_type: 'refund', account_data: '12.00', remark: '白T恤 支付退回', create_time: Date.now() / 1000 }] })
  Object.assign(globalThis.shellScript!, { showModal: async (modal: object) => (told(modal), { confirm: true }) })
  logIn(7)
  openPage(() => {})
  payAfter('alipay')
})
afterEach(() => void vi.useRealTimers())

test.each(['alipay', 'wechatpay'] as const)('a member who reloads after paying by %s in the end reads once that one payment is back', async pay_type => {
  localStorage.clear()
  payAfter(pay_type)
  resumeRefunds()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(told.mock.calls.map(([{ content }]) => content)).toEqual(['「白T恤」有一笔付款 ¥12.00 已退回余额'])
  expect(shop.count('/api/memberaccount/page')).toBe(1)
})

test('of two equal recharges, a member reads of each refund once, also after a reload', async () => {
  const refund = { from_type: 'refund', account_data: '100.00', remark: '余额充值 100.00 元 支付退回', create_time: Date.now() / 1000 }
  let list = [refund]
  shop.answers['/api/memberaccount/page'] = () => ({ list })
  shop.answers['/api/pay/info'] = ({ out_trade_no }) => ({ out_trade_no, pay_body: '余额充值 100.00 元', pay_money: '100.00', pay_status: 2 })
  note({ ...newAttempt(), out_trade_no: 'S2', pay_type: 'wechatpay', phone: 'paid' })
  resumeRefunds()
  await vi.advanceTimersByTimeAsync(60_000)
  resumeRefunds()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(told).toHaveBeenCalledOnce()
  list = [refund, refund]
  await vi.advanceTimersByTimeAsync(600_000)
  expect(told).toHaveBeenCalledTimes(2)
})

test('a start after many purchases asks for the account once, and for none of the bills, although goods of another order were refunded', async () => {
  localStorage.clear()
  const list = [{ from_type: 'refund', account_data: '12.00', remark: '白T恤', type_tag: '1', create_time: Date.now() / 1000 }]
  shop.answers['/api/memberaccount/page'] = () => new Promise(resolve => setTimeout(resolve, 50, { list }))
  for (let order_id = 2; order_id <= 10; order_id++) note({ ...newAttempt(), out_trade_no: `S${order_id}`, order_id, pay_type: 'wechatpay', phone: 'paid' })
  resumeRefunds()
  await vi.advanceTimersByTimeAsync(3000)
  expect(shop.asked.map(({ path }) => path)).toEqual(['/api/memberaccount/page'])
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
