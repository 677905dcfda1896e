import { beforeEach, expect, test } from 'vitest'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

interface Account { balance: string, balance_money: string }
let token: string
let out_trade_no: string
beforeEach(async () => {
  token = await shop.logIn('user')
  // The order that waits for its payment: a keyboard.
  const { order_id } = await shop.dev<{ order_id: number }>('order/place', { from: 'user', hours: 2, price: 100, paid: 'no' })
  out_trade_no = (await shop.post<string>('/api/order/pay', { token, order_ids: order_id })).data
})

const money = async () => {
  const { data } = await shop.post<Account>('/api/member/info', { token })
  return Number(data.balance) + Number(data.balance_money)
}
const pay = (fields = {}) => shop.post<{ pay_success?: boolean, data?: { package: string } }>('/api/pay/pay', { token, out_trade_no, pay_type: 'wechatpay', ...fields })
const status = async () => (await shop.post<{ pay_status: number }>('/api/pay/status', { out_trade_no })).data.pay_status

test('the balance bears what it can, the platform the rest, and a notice that comes twice counts once', async () => {
  await shop.dev('memberaccount/adjust', { account_type: 'balance', amount: 50 })
  await shop.dev('memberaccount/adjust', { account_type: 'balance_money', amount: 30 })
  await shop.dev('platform/notices', { how: 'twice' })
  const { data } = await pay({ is_balance: 1 })
  expect(await money()).toBe(80)
  await shop.dev('platform/pay', { package: data.data!.package })
  expect([await status(), await money()]).toEqual([2, 0])
  const { data: bill } = await shop.post('/api/pay/info', { out_trade_no })
  expect(bill).toMatchObject({ pay_money: '120.00', balance: '50.00', balance_money: '30.00' })
  expect((await pay({ is_balance: 1 })).data).toEqual({ pay_success: true })
})

test('what the platform took for a bill that was paid meanwhile is the member\'s', async () => {
  await shop.dev('memberaccount/adjust', { account_type: 'balance', amount: 300 })
  await shop.dev('memberaccount/adjust', { account_type: 'balance_money', amount: 0 })
  const { data } = await pay()
  expect((await pay({ pay_type: '', is_balance: 1 })).data.pay_success).toBe(true)
  expect(await money()).toBe(100)
  await shop.dev('platform/pay', { package: data.data!.package })
  expect(await money()).toBe(300)
})

test('a serial stands for one amount, and a renewed one for the same bill', async () => {
  await shop.dev('memberaccount/adjust', { account_type: 'balance', amount: 50 })
  await shop.dev('memberaccount/adjust', { account_type: 'balance_money', amount: 0 })
  const first = await pay()
  expect((await pay({ is_balance: 1 })).message).toContain('支付金额已变化')
  const renewed = await shop.post<string>('/api/pay/resetpay', { token, out_trade_no })
  expect((await pay({ out_trade_no: renewed.data, is_balance: 1 })).code).toBe(0)
  await shop.dev('platform/pay', { package: first.data.data!.package })
  expect(await status()).toBe(2)
  expect(await money()).toBe(50)
})

test('nobody pays from another member\'s balance', async () => {
  const other = await shop.logIn('escort')
  expect((await pay({ token: other, pay_type: '', is_balance: 1 })).message).toBe('只能用自己的余额支付')
})
