import { beforeEach, expect, test } from 'vitest'
import type { OrderData } from '@/types/order'
import type { PayInfo } from '@/types/payment'
import type { PresaleCalculateData, PresaleOrderRecord, PresalePaymentData } from '@/types/presale'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

let token: string
beforeEach(async () => void (token = await shop.logIn('user')))

const spendable = async () => {
  const { data } = await shop.post<Record<string, string>>('/api/memberaccount/info', { token, account_type: 'balance,balance_money' })
  return Math.round((Number(data.balance) + Number(data.balance_money)) * 100)
}
const info = async (out_trade_no: string) => (await shop.post<PayInfo>('/api/pay/info', { out_trade_no })).data
const own = async () => (await shop.post<{ list: PresaleOrderRecord[] }>('/presale/api/order/page', { token, order_status: '' })).data.list
const step = <Data>(name: string, fields = {}) => own().then(([order]) => shop.post<Data>(`/presale/api/order/${name}`, { token, order_id: order!.id, ...fields }))

/** Orders a piece by its deposit. A piece costs 329 yuan, and the deposit of 50 counts for 80 of them. */
async function reserve(more = {}) {
  const asked = { token, presale_id: 2, sku_id: 1721, num: 1, delivery: JSON.stringify({ delivery_type: 'store', store_id: 1 }), ...more }
  const load = await shop.post<PresalePaymentData>('/presale/api/ordercreate/depositPayment', asked)
  const fields = { ...asked, order_key: load.data?.order_key ?? '' }
  const { data: costs } = await shop.post<PresaleCalculateData>('/presale/api/ordercreate/depositCalculate', fields)
  const create = () => shop.post<string>('/presale/api/ordercreate/depositCreate', fields)
  return { load, costs, create, serial: (await create()).data }
}

test('a deposit is worth more than it costs, points take nothing off it, and it is paid at once if the balance covers it', async () => {
  const before = await spendable()
  const { costs, create, serial } = await reserve({ is_balance: 1, is_point: 1 })
  const price = Number(costs.goods_money)
  expect([costs.pay_money, costs.final_money, costs.order_money]).toEqual(['0.00', (price - 80).toFixed(2), (price - 30).toFixed(2)])
  expect((await create()).data).toBe(serial)
  expect(await own()).toMatchObject([{ order_status: 1, balance_deposit_money: '50.00' }])
  expect(before - await spendable()).toBe(50_00)
  expect((await reserve()).serial).toBeFalsy()
})

test('if the balance that was to pay a deposit is spent meanwhile, the member can pay in another way', async () => {
  await shop.dev('memberaccount/adjust', { account_type: 'balance', amount: 20 })
  await shop.dev('memberaccount/adjust', { account_type: 'balance_money', amount: 0 })
  const { serial: out_trade_no } = await reserve({ is_balance: 1 })
  expect(await own()).toMatchObject([{ pay_deposit_money: '30.00' }])
  await shop.dev('memberaccount/adjust', { account_type: 'balance', amount: 5 })
  expect((await shop.post('/api/pay/pay', { token, out_trade_no, pay_type: 'wechatpay' })).message).toBe('余额不足')
  expect(await own()).toMatchObject([{ pay_deposit_money: '45.00' }])
  const { data } = await step<string>('payDeposit')
  await shop.pay(token, data)
  expect([await spendable(), (await own())[0]!.order_status]).toEqual([0, 1])
})

test('a deposit that came back, because the balance no longer covered its part, can be paid again', async () => {
  await shop.dev('memberaccount/adjust', { account_type: 'balance', amount: 20 })
  await shop.dev('memberaccount/adjust', { account_type: 'balance_money', amount: 0 })
  const payOnPhone = async (out_trade_no: string, meanwhile = async () => {}) => {
    const { data } = await shop.post<{ data: { package: string } }>('/api/pay/pay', { token, out_trade_no, pay_type: 'wechatpay' })
    await meanwhile()
    await shop.dev('platform/pay', { package: data.data.package })
    return [await spendable(), (await own())[0]!.order_status]
  }
  const { serial } = await reserve({ is_balance: 1 })
  expect(await payOnPhone(serial, () => shop.dev('memberaccount/adjust', { account_type: 'balance', amount: 0 }))).toEqual([30_00, 0])
  expect(await payOnPhone((await step<string>('payDeposit')).data)).toEqual([10_00, 1])
})

test('the rest is paid in its window, and makes an ordinary order with the sum of both payments', async () => {
  await reserve({ is_balance: 1 })
  expect((await step('payFinal', { is_balance: 0 })).message).toContain('现在不能')
  await shop.dev('presale/window', { presale_id: 2 })
  const [{ order_money, final_money }] = await own() as [PresaleOrderRecord]
  const whole = (await step<string>('payFinal', { is_balance: 0 })).data
  expect((await info(whole)).pay_money).toBe(final_money)
  await shop.dev('memberaccount/adjust', { account: 'user', account_type: 'balance', amount: 1000 })
  // Another amount has another serial, which leads to the same bill.
  const covered = (await step<string>('payFinal', { is_balance: 1 })).data
  expect(covered).not.toBe(whole)
  expect(await info(whole)).toMatchObject({ pay_status: 2, out_trade_no: covered })
  const { data } = await shop.post<{ list: OrderData[] }>('/api/order/lists', { token })
  expect(data.list[0]).toMatchObject({ order_status: 1, pay_money: order_money })
  const { data: order } = await shop.post<OrderData>('/api/order/detail', { token, order_id: data.list[0]!.order_id })
  expect(order).toMatchObject({ pay_type_name: '余额支付', balance_money: order_money })
})

test.each([
  ['a deposit comes back when the shop agrees to refund it', 'agree', 0, -1],
  ['a deposit stays with the shop when it refuses a refund', 'refuse', -50_00, 1],
])('%s, and before that the rest can\'t be paid', async (_, decision, change, order_status) => {
  const before = await spendable()
  await reserve({ is_balance: 1 })
  await step('refundDeposit')
  await shop.dev('presale/window', { presale_id: 2 })
  expect((await step('payFinal', { is_balance: 1 })).message).toContain('现在不能')
  await shop.dev('presale/refund', { decision })
  expect([await spendable() - before, (await own())[0]!.order_status]).toEqual([change, order_status])
})

test('a last payment that was begun in time counts, even if the shop hears of it later', async () => {
  await reserve({ is_balance: 1 })
  await shop.dev('presale/window', { presale_id: 2, hours: 1 })
  await shop.dev('memberaccount/adjust', { account: 'user', account_type: 'balance', amount: 0 })
  const { data: out_trade_no } = await step<string>('payFinal', { is_balance: 0 })
  const { data } = await shop.post<{ data: { package: string } }>('/api/pay/pay', { token, out_trade_no, pay_type: 'wechatpay' })
  await shop.dev('clock/advance', { seconds: 3700 })
  expect(await step('payFinal', { is_balance: 0 })).toMatchObject({ code: -1 })
  await shop.dev('platform/pay', { package: data.data.package })
  expect(await own()).toMatchObject([{ order_status: 2 }])
})

test('a member who misses the last payment gets a refundable deposit back', async () => {
  const before = await spendable()
  await reserve({ is_balance: 1 })
  await shop.dev('presale/window', { presale_id: 2, hours: 1 })
  await shop.dev('clock/advance', { seconds: 3601 })
  expect(await own()).toMatchObject([{ order_status: -1 }])
  expect(await spendable()).toBe(before)
})
