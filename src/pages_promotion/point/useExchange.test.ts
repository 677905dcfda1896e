// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { Checkout } from '@/common/checkout/useCheckout'
import { redirectTo } from '@/common/page/navigation'
import { hearServerTime } from '@/common/serverClock'
import { removeStorage, setStorage } from '@/shell/phone/storage'
import { setLocation } from '@/store/state'
import { openPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { ExchangePaymentData } from '@/types/pointExchange'
import { useExchange } from './useExchange'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

const at = (step: 'payment' | 'calculate' | 'create') => `/pointexchange/api/ordercreate/${step}` as const
const KEY = 'exchangeOrderCreateData'
const RECORDS = '/pages_promotion/point/order_list'

const address = { name: '林', mobile: '13800000001', full_address: '浙江省', address: '文三路' }
const store = (store_id: number) => ({ store_id, start_time: 0, end_time: 86_400, most_day: 2 })
const goods = {
  exchange_info: { type: 1, pay_type: 1, image: '', name: '公仔', point: 500, price: '29.00' }, order_key: 'k', is_virtual: 0,
  goods_num: 2, point: 1000, price: '58.00', delivery_money: '0.00', order_money: '58.00', member_account: { nickname: '林', mobile: '13800000009' },
  config: { local: { is_use: 1 } },
  delivery: {
    delivery_type: '', member_address: address, express_type: [
      { name: 'express', title: '物流' }, { name: 'store', title: '自提', store_list: [store(3), store(4)] },
      { name: 'local', title: '同城', store_list: [store(3)] },
    ],
  },
} as unknown as ExchangePaymentData

let shop: ScriptedShop
const openPayment = vi.fn(async () => true)

beforeEach(() => {
  for (const key of [KEY, 'delivery', 'pay_flag']) removeStorage(key)
  vi.mocked(redirectTo).mockClear()
  openPayment.mockClear()
  shop = scriptShop()
  shop.answers[at('payment')] = () => goods
  shop.answers[at('calculate')] = () => ({ order_money: '66.00', delivery_money: '8.00' })
  shop.answers[at('create')] = () => 'S1'
  shop.answers['/api/cart/lists'] = () => []
  logIn(7)
})

async function open(record: object = { id: 502, sku_id: 1031, num: 2 }) {
  setStorage(KEY, record)
  const opened = openPage(() => useExchange(openPayment))
  await flushPromises()
  return { ...opened, checkout: opened.used.checkout, exchanging: opened.used }
}

const leadsTo = (...call: unknown[]) => vi.waitFor(() => expect(redirectTo).toHaveBeenCalledWith(...call))

test('the payment opens before the order is made, and the order has all fields of its endpoint', async () => {
  const { checkout } = await open()
  expect(shop.sent(at('payment'))[0]).toMatchObject({ id: '502', sku_id: '1031', num: '2' })
  expect(checkout.calculateData?.pay_money).toBe('66.00')
  await checkout.create()
  expect([openPayment.mock.calls.length, shop.count(at('create'))]).toEqual([1, 0])
  checkout.saveBuyerMessage('别送错')
  expect(await checkout.confirm()).toBe('S1')
  const [sent] = shop.sent(at('create'))
  expect(sent).toMatchObject({ id: '502', sku_id: '1031', num: '2', order_key: 'k', buyer_message: '别送错' })
  expect([sent!.delivery, sent!.member_address].map(text => JSON.parse(text!))).toEqual([
    { store_id: 0, delivery_type: 'express', delivery_type_name: '物流' }, address,
  ])
  expect(sent).not.toHaveProperty('is_point')
  checkout.payFail()
  await leadsTo(RECORDS, {}, 'redirectTo')
})

test('a member sees a new price in points before anything is exchanged at it', async () => {
  const { checkout, exchanging } = await open()
  globalThis.shellScript!.now = () => Date.now() + 61_000
  shop.answers[at('payment')] = () => ({ ...goods, point: 1200 })
  await checkout.create()
  expect([openPayment.mock.calls.length, exchanging.exchange?.point, shop.toasts]).toEqual([0, 1200, ['订单金额已更新，请重新提交']])

  // The price may also rise while the payment is open.
  await checkout.create()
  globalThis.shellScript!.now = () => Date.now() + 122_000
  shop.answers[at('payment')] = () => ({ ...goods, point: 1500 })
  expect([await checkout.confirm(), openPayment.mock.calls.length, shop.count(at('create'))]).toEqual([undefined, 1, 0])
  expect(await checkout.confirm()).toBe('S1')
})

test('after a refusal the checkout shows the new price', async () => {
  const { checkout, exchanging } = await open()
  shop.answers[at('create')] = () => {
    shop.answers[at('payment')] = () => ({ ...goods, point: 1200, order_key: 'k2' })
    refuse('兑换条件已变化')
  }
  expect(await checkout.confirm()).toBeUndefined()
  await flushPromises()
  expect([exchanging.exchange?.point, checkout.orderCreateData.order_key, shop.toasts]).toEqual([1200, 'k2', ['兑换条件已变化']])
})

test('a coupon needs no receiver, and the next tap after a lost answer sends the same exchange', async () => {
  const coupon = { ...goods, exchange_info: { ...goods.exchange_info, type: 2, pay_type: 0 }, delivery: { delivery_type: '', express_type: [] } }
  shop.answers[at('payment')] = () => coupon
  shop.answers[at('calculate')] = () => ({ order_money: '0.00', delivery_money: '0.00' })
  delete shop.answers[at('create')]
  const { checkout, leave, page } = await open({ id: 514, num: 1 })
  await checkout.create()
  shop.answers[at('create')] = () => ''
  void checkout.create()
  await leadsTo('/pages_promotion/point/result', {}, 'redirectTo')
  const [first, second] = shop.sent(at('create'))
  expect(second).toEqual(first)
  expect(openPayment).not.toHaveBeenCalled()
  leave()

  // A member who steps back to the checkout is led to their exchanges.
  const loads = shop.count(at('payment'))
  openPage(() => useExchange(openPayment), { query: page.query })
  await leadsTo(RECORDS, {}, 'redirectTo')
  expect(shop.count(at('payment'))).toBe(loads)
})

test('the first free pick-up time is set by itself, but at another store the member has to choose one', async () => {
  const { checkout } = await open()
  const [, pickup] = checkout.paymentData!.delivery.express_type
  checkout.selectDeliveryType(pickup!)
  await flushPromises()
  expect([checkout.deliveryTime !== '', shop.count(at('payment'))]).toEqual([true, 1])
  checkout.selectPickupPoint(pickup!.store_list![1]!)
  await flushPromises()
  expect(JSON.parse(shop.sent(at('calculate')).at(-1)!.delivery!)).toMatchObject({ store_id: 4, buyer_ask_delivery_time: { start_date: '', end_date: '' } })
  await checkout.create()
  expect([checkout.deliveryTime, shop.toasts, openPayment.mock.calls]).toEqual(['', ['请选择自提时间'], []])
  checkout.selectTime({ title: '明天', month: '12月24日', time: '10:00', start_date: '2099-12-24 10:00', end_date: '2099-12-24 10:20' })
  await flushPromises()
  // The costs are loaded again, since another time may have another price.
  expect(shop.sent(at('calculate')).at(-1)!.buyer_ask_delivery_title).toBe('明天(10:00)')
  await checkout.confirm()
  const [sent] = shop.sent(at('create'))
  expect(sent!.buyer_ask_delivery_title).toBe('明天(10:00)')
  expect([sent!.delivery, sent!.member_address].map(text => JSON.parse(text!))).toMatchObject([
    { delivery_type: 'store', store_id: 4, buyer_ask_delivery_time: { start_date: '2099-12-24 10:00' } }, { name: '林', mobile: '13800000009' },
  ])
})

test('whoever comes back the next morning reads that the pick-up they chose for tomorrow is today', async () => {
  const { checkout, hide, show } = await open()
  hearServerTime(Date.parse('2026-03-05T20:00') / 1000)
  checkout.selectTime({ title: '明天', month: '3月6日', time: '10:00', start_date: '2026-3-6 10:00', end_date: '2026-3-6 10:20' })
  hide()
  hearServerTime(Date.parse('2026-03-06T08:00') / 1000)
  show()
  expect(checkout.deliveryTime).toBe('今天(10:00)')
})

describe('an exchange that is picked up', () => {
  const near = { latitude: 30, longitude: 120, accuracy: 1 }
  const [express, pickup] = goods.delivery!.express_type!

  beforeEach(() => {
    setStorage('delivery', { delivery_type: 'store' })
    shop.answers[at('payment')] = ({ latitude }) => {
      const store_list = latitude === '30' ? [store(4), store(3)] : [store(3), store(4)]
      return { ...goods, delivery: { express_type: [express, { ...pickup, store_list }] } }
    }
  })

  test('waits in the store that is nearest to the phone', async () => {
    globalThis.shellScript!.getPosition = async () => near
    const { checkout } = await open()
    await vi.waitFor(() => expect(checkout.storeInfo?.store_id).toBe(4))
  })

  test.each<[string, (checkout: Checkout) => unknown]>([
    ['has chosen', checkout => checkout.selectPickupPoint(checkout.storeInfo!)],
    ['has read before submitting', checkout => checkout.create()],
  ])('stays in the store that the member %s, even if the phone moves on', async (_, settle) => {
    setLocation({ ...near, latitude: 31 })
    const { checkout } = await open()
    await settle(checkout)
    setLocation(near)
    await flushPromises()
    expect([checkout.storeList[0]!.store_id, checkout.storeInfo!.store_id]).toEqual([4, 3])
  })
})

test('a pick-up names no store if none is in reach', async () => {
  setStorage('delivery', { delivery_type: 'store' })
  shop.answers[at('payment')] = () => ({ ...goods, delivery: { ...goods.delivery, express_type: [{ name: 'store', title: '自提', store_list: [] }] } })
  await open()
  expect(JSON.parse(shop.sent(at('calculate'))[0]!.delivery!)).toEqual({ delivery_type: 'store', delivery_type_name: '自提', store_id: 0 })
})

test('an order too small for a store\'s courier says how much is missing, and can be delivered otherwise', async () => {
  shop.answers[at('calculate')] = () => ({
    order_money: '66.00', delivery_money: '8.00', delivery: { error: 'local', error_msg: '满60元起送', start_money: '60.00' },
  })
  const { checkout, exchanging } = await open()
  expect([exchanging.hindrance, exchanging.courierFault]).toEqual(['', undefined])
  checkout.selectDeliveryType(checkout.paymentData!.delivery.express_type[2]!)
  await flushPromises()
  expect([exchanging.hindrance, exchanging.courierFault]).toEqual(['差2.00起送', { error_msg: '满60元起送' }])
})

test.each([
  ['a member who has just paid finds their exchanges', 1, [RECORDS, {}, 'redirectTo'], []],
  ['any other member is sent home', '', ['/pages_tool/index/index'], ['未获取到创建订单所需数据！']],
])('without anything to exchange %s', async (_, pay_flag, call, toasts) => {
  vi.useFakeTimers()
  setStorage<string>('pay_flag', pay_flag)
  await open({})
  await vi.advanceTimersByTimeAsync(1500)
  vi.useRealTimers()
  expect(redirectTo).toHaveBeenCalledWith(...call)
  expect([shop.toasts, shop.count(at('payment'))]).toEqual([toasts, 0])
})
