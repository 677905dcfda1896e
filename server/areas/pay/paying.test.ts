/*
 * Follows payments through the shop's endpoints, from the request for a charge to the notice that
 * settles the bill or sends the money back. The tests share one shop, but each gets its own login
 * and a new unpaid order. Asking for a charge and paying it are separate steps, pay and
 * platform/pay, so a test can change the bill, the balance or the clock between them.
 */
import { beforeEach, expect, test } from 'vitest'
import type { MemberAccountEntry } from '@/types/account'
import type { PaymentData } from '@/types/checkout'
import type { PayInfo } from '@/types/payment'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

interface Account { balance: string, balance_money: string }
let token: string
let out_trade_no: string
beforeEach(async () => {
  token = await shop.logIn('user')
  // A companion order of 200 yuan that waits for its payment.
  const { order_id } = await shop.dev<{ order_id: number }>('order/place', { from: 'user', hours: 2, price: 100, paid: 'no' })
  out_trade_no = (await shop.post<string>('/api/order/pay', { token, order_ids: order_id })).data
})

/**
 * Yuan in both balances together.
 */
const money = async () => {
  const { data } = await shop.post<Account>('/api/member/info', { token })
  return Number(data.balance) + Number(data.balance_money)
}
const pay = (fields = {}) => shop.post<{ pay_success?: boolean, data?: { package: string } }>('/api/pay/pay', { token, out_trade_no, pay_type: 'wechatpay', ...fields })
const status = async () => (await shop.post<{ pay_status: number }>('/api/pay/status', { out_trade_no })).data.pay_status

test('the balance pays what it can, the platform the rest, and a notice that comes twice counts once', async () => {
  await shop.dev('memberaccount/adjust', { account_type: 'balance', amount: 50 })
  await shop.dev('memberaccount/adjust', { account_type: 'balance_money', amount: 30 })
  await shop.dev('platform/notices', { how: 'twice' })
  const { data } = await pay({ is_balance: 1 })
  // Asking for a charge takes nothing from the balances. Their 80 yuan move only when the
  // platform's notice settles the bill, which leaves 120 of the 200 for the platform.
  expect(await money()).toBe(80)
  await shop.dev('platform/pay', { package: data.data!.package })
  expect([await status(), await money()]).toEqual([2, 0])
  const { data: bill } = await shop.post('/api/pay/info', { out_trade_no })
  expect(bill).toMatchObject({ pay_money: '120.00', balance: '50.00', balance_money: '30.00' })
  expect((await pay({ is_balance: 1 })).data).toEqual({ pay_success: true })
})

test('money that the platform took for a bill that was paid meanwhile goes to the member\'s balance', async () => {
  await shop.dev('memberaccount/adjust', { account_type: 'balance', amount: 300 })
  await shop.dev('memberaccount/adjust', { account_type: 'balance_money', amount: 0 })
  // This charge for the full 200 yuan stays open while the next call pays the same bill from the
  // balance, 300 - 200 = 100. The platform's 200 then find a settled bill and are added to the
  // balance.
  const { data } = await pay()
  expect((await pay({ pay_type: '', is_balance: 1 })).data.pay_success).toBe(true)
  expect(await money()).toBe(100)
  await shop.dev('platform/pay', { package: data.data!.package })
  expect(await money()).toBe(300)
})

test('a new amount can\'t be paid by the serial of the old one, which still leads to the bill', async () => {
  const { data: { order_id } } = await shop.post<PayInfo>('/api/pay/info', { out_trade_no })
  await shop.dev('order/adjust', { order_id: order_id!, pay_money: 150 })
  // The old serial is refused for both ways of paying, before any balance is looked at.
  for (const way of [{}, { is_balance: 1 }]) expect((await pay(way)).message).toBe('支付金额已变化，请重新确认')
  // Asked by the old serial, the shop answers with the newest one, which can be paid.
  const { data: bill } = await shop.post<PayInfo>('/api/pay/info', { out_trade_no })
  expect([bill.pay_money, await status()]).toEqual(['150.00', 0])
  expect((await pay({ out_trade_no: bill.out_trade_no })).code).toBe(0)
})

/**
 * Places a presale order and returns the serial of its deposit's bill. The order_key from the
 * first call has to go into the second.
 */
const reserve = async (is_balance: 0 | 1) => {
  const asked = { token, presale_id: 2, sku_id: 1721, num: 1, is_balance, delivery: JSON.stringify({ delivery_type: 'store', store_id: 1 }) }
  const { data: { order_key } } = await shop.post<PaymentData>('/presale/api/ordercreate/depositPayment', asked)
  return (await shop.post<string>('/presale/api/ordercreate/depositCreate', { ...asked, order_key })).data
}
/**
 * Pays the deposit, opens the time for the last payment for one hour, and returns the serial of
 * that second bill. Waiting two hours then misses it.
 */
const payRest = async () => {
  await shop.pay(token, await reserve(0))
  await shop.dev('presale/window', { presale_id: 2, hours: 1 })
  const { data } = await shop.post<{ list: { id: number }[] }>('/presale/api/order/page', { token, order_status: '' })
  return (await shop.post<string>('/presale/api/order/payFinal', { token, order_id: data.list[0]!.id, is_balance: 0 })).data
}
/**
 * Returns a function, because the table below is built before any test runs and the clock may only
 * move once the charge exists.
 */
const wait = (seconds: number) => () => shop.dev('clock/advance', { seconds })
const spend = () => shop.dev('memberaccount/adjust', { account_type: 'balance', amount: 0 })

// In each row the charge is made while the bill can still be paid, and meanwhile then spoils it.
// The last row doesn't touch the bill itself, only the balance that was to pay its other part.
test.each<[what: string, bill: () => Promise<string>, meanwhile: () => Promise<unknown>, by?: string]>([
  ['an order that has closed', async () => out_trade_no, wait(1801)],
  ['an order that has closed, paid by a friend,', async () => out_trade_no, wait(1801), 'newbie'],
  ['a deposit that was due', () => reserve(0), wait(1801)],
  ['a last payment whose time is over', payRest, wait(2 * 3600)],
  ['a bill whose other part has been spent', () => reserve(1), spend],
])('money that the platform takes for %s goes back to its payer, whose ledger says what for', async (_, bill, meanwhile, by = 'user') => {
  await shop.dev('memberaccount/adjust', { account_type: 'balance', amount: 20 })
  await shop.dev('memberaccount/adjust', { account_type: 'balance_money', amount: 0 })
  const payer = await shop.logIn(by)
  const serial = await bill()
  // Read before anything changes, since pay_money is the platform's part and has to match the
  // amount that comes back.
  const { data: { pay_body, pay_money, order_id } } = await shop.post<PayInfo>('/api/pay/info', { out_trade_no: serial })
  const { data } = await pay({ token: payer, out_trade_no: serial })
  await meanwhile()
  await shop.dev('platform/pay', { package: data.data!.package })
  const { data: { list: [entry] } } = await shop.post<{ list: MemberAccountEntry[] }>('/api/memberaccount/page', { token: payer, account_type: 'balance' })
  // The time is taken from the entry itself and so isn't checked. Bills that aren't for an order
  // leave type_tag empty.
  expect(entry).toEqual({
    type_name: '退款', remark: `${pay_body} 支付退回`, create_time: entry!.create_time, account_data: pay_money, from_type: 'refund', type_tag: order_id || '',
  })
  expect((await shop.post<{ pay_status: number }>('/api/pay/status', { out_trade_no: serial })).data.pay_status).toBe(0)
})

test('a serial stands for one amount, and a renewed one for the same bill', async () => {
  await shop.dev('memberaccount/adjust', { account_type: 'balance', amount: 50 })
  await shop.dev('memberaccount/adjust', { account_type: 'balance_money', amount: 0 })
  // The first serial now has a charge for all 200 yuan. With 50 from the balance only 150 would be
  // left, so the same serial is refused and a renewed one gets its own charge.
  const first = await pay()
  expect((await pay({ is_balance: 1 })).message).toContain('支付金额已变化')
  const renewed = await shop.post<string>('/api/pay/resetpay', { token, out_trade_no })
  expect((await pay({ out_trade_no: renewed.data, is_balance: 1 })).code).toBe(0)
  // The earlier charge still pays the whole bill, so the 50 yuan in the balance stay untouched.
  await shop.dev('platform/pay', { package: first.data.data!.package })
  expect(await status()).toBe(2)
  expect(await money()).toBe(50)
})

test('members can\'t pay from another member\'s balance', async () => {
  // The owner is checked before the balance, so it doesn't matter how much this member holds.
  const other = await shop.logIn('escort')
  expect((await pay({ token: other, pay_type: '', is_balance: 1 })).message).toBe('只能用自己的余额支付')
})
