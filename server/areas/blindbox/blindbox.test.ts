import { beforeEach, expect, test } from 'vitest'
import type { Answer, Asked, Path } from '@/types/endpoints'
import type { CalculateData, PaymentData } from '@/types/checkout'
import type { BlindboxPrizeRecord } from '@/types/blindbox'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

let user: string
let friend: string
beforeEach(async () => {
  user = await shop.logIn('user')
  friend = await shop.logIn('newbie')
})

/** An activity at 39 yuan a box, with 9.90 for a member's first one, and one of its unsold boxes. */
const blindbox_id = 1
const box = 1001

const post = <P extends Path>(path: P, token: string, fields: Asked<P>) => shop.post<Answer<P>>(path, { token, ...fields as Record<string, string> })
const askForBox = (token: string, fields = {}) =>
  post('/blindbox/api/order/createOrder', token, { blindbox_id, blindbox_goods_id: box, is_balance: 0, price: 39, ...fields })
const opened = (token: string, out_trade_no: string) => post('/blindbox/api/order/boxDetail', token, { out_trade_no })
const info = async (token = '', id = blindbox_id) => (await post('/blindbox/api/goods/info', token, { blindbox_id: id })).data!
const statusOf = async (token: string) => (await post('/blindbox/api/goods/boxPage', token, { blindbox_id, page: 1 })).data.list[0]!.status
const balance = (amount: number, account = 'user') => shop.dev('memberaccount/adjust', { account, account_type: 'balance', amount })
const held = async (token: string) => Number((await info(token)).member_info!.balance_total)
beforeEach(() => shop.dev('memberaccount/adjust', { account_type: 'balance_money', amount: 0 }))

/** Begins to pay for a serial. Returns the package by which the platform knows the payment. */
const begin = async (token: string, out_trade_no: string) =>
  (await shop.post<{ data: { package: string } }>('/api/pay/pay', { token, out_trade_no, pay_type: 'wechatpay' })).data.data.package
const pay = async (token: string, out_trade_no: string) => shop.dev('platform/pay', { package: await begin(token, out_trade_no) })

test('a box that waits for its payment counts as sold for all other members, and is free again after a while', async () => {
  const { data: serial } = await askForBox(user)
  expect([await statusOf(user), await statusOf(friend)]).toEqual([0, 1])
  expect((await askForBox(friend, { price: 9.9 })).message).toContain('已出售')
  expect((await opened(user, serial)).message).toContain('还没有收到您的付款')

  const late = await begin(user, serial)
  await shop.dev('clock/advance', { seconds: 15 * 60 })
  expect(await askForBox(friend, { price: 9.9 })).toMatchObject({ code: 0 })
  const before = await held(user)
  await shop.dev('platform/pay', { package: late })
  expect(await held(user)).toBe(before + 39)
  expect(await opened(user, serial)).toMatchObject({ code: -1 })
})

test('a member who asks again gets the same bill, and can still pay part of it from the balance', async () => {
  await balance(30)
  const { data: whole } = await askForBox(user)
  const { data: rest } = await askForBox(user, { is_balance: 1 })
  expect(rest).not.toBe(whole)
  const bill = await shop.post('/api/pay/info', { out_trade_no: whole })
  expect(bill.data).toMatchObject({ out_trade_no: rest, pay_money: '9.00', event: 'BlindboxGoodsOrderPayNotify', order_id: 0 })

  await pay(user, rest)
  expect(await held(user)).toBe(0)
  expect((await askForBox(user, { price: 1 })).data).toBe(rest)
  expect((await opened(user, whole)).data).toEqual((await opened(user, rest)).data)
  expect((await opened(friend, rest)).code).toBe(-1)
  expect(await statusOf(user)).toBe(1)
})

const left = async (goods_id: number, sku_id: number) =>
  (await shop.dev<{ goods_id: number, stock: Record<string, number> }[]>('goods')).find(goods => goods.goods_id === goods_id)!.stock[sku_id]!

test('a box shows its prize when it is paid for, and the prize leaves the stock', async () => {
  const before = await left(132, 1321)
  await balance(100)
  await shop.dev('blindbox/next', { sku_id: 1321 })
  const { data: serial } = await askForBox(user, { is_balance: 1 })
  expect((await opened(user, serial)).data).toMatchObject({ blindbox_id, blindbox_goods_id: box, sku_id: 1321, price: '268.00' })
  expect([await left(132, 1321), await held(user)]).toEqual([before - 1, 61])
})

test('the last prize is kept for the member who is paying for it, and goes to the next member if no payment comes', async () => {
  for (const goods_id of [104, 122, 123]) await shop.dev('goods/stock', { goods_id })
  await shop.dev('goods/stock', { goods_id: 122, sku_id: 1221, stock: 1 })
  const snack = { blindbox_id: 3, price: 19.9 }
  const first = await askForBox(user, { ...snack, blindbox_goods_id: 3001 })
  const late = await begin(user, first.data)
  const second = () => askForBox(friend, { ...snack, blindbox_goods_id: 3003 })
  expect([(await second()).message, (await info('', 3)).blindbox_inventory]).toEqual(['奖品已抽完，请等待商家补货', 0])

  await shop.dev('clock/advance', { seconds: 15 * 60 })
  const { data: serial } = await second()
  await pay(friend, serial)
  await shop.dev('platform/pay', { package: late })
  expect([(await opened(friend, serial)).data.sku_id, (await opened(user, first.data)).code]).toEqual([1221, -1])
  expect(await left(122, 1221)).toBe(0)
})

test('only a member\'s first box has the newcomers\' price, and an unpaid box holds it', async () => {
  expect(await info(friend)).toMatchObject({ is_new: 0, new_price: '9.90', price: '39.00' })
  expect((await askForBox(friend)).message).toContain('价格已变化')
  const { data: serial } = await askForBox(friend, { price: 9.9 })
  const another = { blindbox_goods_id: 1004 }
  expect((await askForBox(friend, { ...another, price: 9.9 })).message).toContain('价格已变化')
  await shop.dev('clock/advance', { seconds: 15 * 60 })
  const { data: other } = await askForBox(friend, { ...another, price: 9.9 })
  await pay(friend, other)
  expect(await info(friend)).toMatchObject({ is_new: 1, new_price: '0.00' })
  expect(await opened(friend, serial)).toMatchObject({ code: -1 })
})

test.each([
  ['a box of an activity that has ended', () => shop.dev('blindbox/status', { status: 'ended' }), {}, '活动已结束'],
  ['a box under the number of another activity', () => {}, { blindbox_goods_id: 2002 }, '盲盒不存在'],
  ['a box of an activity without prizes', async () => {
    for (const goods_id of [104, 122, 123]) await shop.dev('goods/stock', { goods_id })
  }, { blindbox_id: 3, blindbox_goods_id: 3001, price: 19.9 }, '奖品已抽完'],
])('%s can\'t be ordered', async (_, prepare, fields, refusal) => {
  await prepare()
  expect((await askForBox(user, fields)).message).toContain(refusal)
})

test('the balance pays nothing where the activity doesn\'t take it, and a free box opens at once', async () => {
  await balance(100)
  const cards = await askForBox(user, { blindbox_id: 5, blindbox_goods_id: 5001, price: 29, is_balance: 1 })
  expect((await shop.post('/api/pay/info', { out_trade_no: cards.data })).data).toMatchObject({ pay_money: '29.00' })
  expect((await shop.post('/api/pay/pay', { token: user, out_trade_no: cards.data, is_balance: 1, pay_type: '' })).code).toBe(-1)
  const free = await askForBox(user, { blindbox_id: 4, blindbox_goods_id: 4001, price: 0 })
  expect(await opened(user, free.data)).toMatchObject({ code: 0 })
})

const own = async () => (await post('/blindbox/api/blindbox/box', user, { blindbox_id, diff: '1' })).data.list as BlindboxPrizeRecord[]

/** Sends a member's newest prize, by parcel unless `delivery` says otherwise. */
async function send(token: string, delivery = {}) {
  const [{ blindbox_goods_id, out_trade_no }] = await own() as [BlindboxPrizeRecord]
  const fields = { token, blindbox_goods_id, out_trade_no, delivery: JSON.stringify({ delivery_type: 'express', delivery_type_name: '物流配送', ...delivery }) }
  const load = await shop.post<PaymentData>('/blindbox/api/order/payment', fields)
  const step = <Data>(name: string) => shop.post<Data>(`/blindbox/api/order/${name}`, { ...fields, order_key: load.data?.order_key ?? '' })
  return { load, calculate: () => step<CalculateData>('calculate'), create: () => step<string>('create') }
}

test('a prize is sent once, free of charge, and can\'t be returned', async () => {
  expect((await send(friend)).load.code).toBe(-1)
  const { calculate, create } = await send(user)
  expect((await calculate()).data).toMatchObject({ pay_money: '0.00', delivery_money: '0.00' })
  const { data: serial } = await create()
  expect((await create()).data).toBe(serial)
  const [prize] = await own()
  expect(prize).toMatchObject({ is_dispatch: 1 })
  const { data: order } = await shop.post('/api/order/detail', { token: user, order_id: prize!.order_id })
  expect(order).toMatchObject({ promotion_type: 'blindbox', pay_money: '0.00', order_status: 1, is_enable_refund: 0 })
  expect((await send(user)).load.message).toContain('已安排发货')
})

test('a prize that couriers don\'t deliver says so, and can\'t be ordered by courier', async () => {
  await balance(100)
  await shop.dev('blindbox/next', { sku_id: 1321 })
  await askForBox(user, { is_balance: 1 })
  const { load, create } = await send(user, { delivery_type: 'local', delivery_type_name: '同城配送', store_id: 1 })
  expect(load.data.goods_list[0]).toMatchObject({ support_trade_type: 'express,store' })
  expect((await create()).message).toContain('不支持同城配送')
})

test('the list of everybody\'s prizes leaves out their serials', async () => {
  const { data } = await post('/blindbox/api/blindbox/box', friend, { blindbox_id, diff: '2' })
  expect(Object.keys(data.list[0]!)).toEqual(['nickname', 'headimg', 'create_time', 'sku_name'])
  const { data: ended } = await post('/blindbox/api/blindbox/myblindbox', user, { status: '2' })
  expect(ended.list).toMatchObject([{ blindbox_id: 10, blindbox_status: 2, buy_num: 1 }])
})
