import { beforeEach, expect, test } from 'vitest'
import type { PaymentData } from '@/types/checkout'
import type { OrderData } from '@/types/order'
import type { VerifyInfo, VerifyRecord } from '@/types/verify'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

const VOUCHER = 1621
let buyer: string
let verifier: string
let order_id: number
beforeEach(async () => {
  buyer = await shop.logIn('user')
  verifier = await shop.logIn('escort')
  await shop.dev('verifier/name', { account: 'escort' })
  await shop.dev('memberaccount/adjust', { account_type: 'balance', amount: 500 })
  const bought = { token: buyer, sku_id: VOUCHER, num: 2 }
  const { order_key } = (await shop.post<PaymentData>('/api/ordercreate/payment', bought)).data
  const { data: out_trade_no } = await shop.post<string>('/api/ordercreate/create', { ...bought, order_key })
  await shop.post('/api/pay/pay', { token: buyer, out_trade_no, is_balance: 1 })
  order_id = (await shop.post<OrderData>('/api/order/detail', { token: buyer, order_id: '', merchant_trade_no: out_trade_no })).data.order_id
})

const order = async () => (await shop.post<OrderData>('/api/order/detail', { token: buyer, order_id })).data
const at = <Data>(action: string, fields = {}, token = verifier) => shop.post<Data>(`/api/verify/${action}`, { token, ...fields })

test('a verifier writes off the code of an order once; the order is then completed, and stands in the verifier\'s records', async () => {
  const verify_code = (await order()).virtual_code!
  expect((await at<VerifyInfo>('verifyInfo', { verify_code })).data).toMatchObject({ is_verify: 0, item_array: [{ num: 2, price: '88.00' }] })
  expect((await at('verify', { verify_code })).code).toBe(0)
  expect((await at('verify', { verify_code })).message).toBe('该核销码已使用')

  expect(await order()).toMatchObject({ order_status: 10, virtual_goods: { is_veirfy: 1, verify_record: [{ verifier_name: '沈知意' }] } })
  expect((await at<VerifyInfo>('verifyInfo', { verify_code })).data).toMatchObject({ is_verify: 1, verifier_name: '沈知意' })
  const { data } = await at<{ list: VerifyRecord[] }>('lists', { verify_type: 'virtualgoods', page: 1 })
  expect(data.list).toMatchObject([{ verify_code }])
})

test('a member who is no verifier can neither look up a code nor use it', async () => {
  const verify_code = (await order()).virtual_code!
  for (const action of ['verifyInfo', 'verify', 'getVerifyType', 'lists']) {
    expect(await at(action, { verify_code, verify_type: 'virtualgoods' }, buyer)).toMatchObject({ code: -1, data: null })
  }
  expect((await at('checkisverifier', {}, buyer)).data).toBe(0)
  expect((await order()).order_status).toBe(1)
})

test('an order whose buyer has asked for a refund isn\'t handed over', async () => {
  const { virtual_code, order_goods } = await order()
  await shop.post('/api/orderrefund/refund', {
    token: buyer, order_goods_ids: order_goods[0]!.order_goods_id, refund_type: 1, refund_reason: '不想要了', refund_remark: '',
  })
  expect((await at('verify', { verify_code: virtual_code! })).message).toContain('申请退款')
})
