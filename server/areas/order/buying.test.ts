/*
 * Plays a buyer and the shop's staff against a test shop: requests go through `ask` with the
 * member's token, while `shop.dev` does what the shop side does, such as sending parcels or
 * deciding refunds. `buy` makes a paid order of two lines, on which most of the tests build. The
 * shop is opened once for the file, so balance, stock, points and growth are compared with values
 * read earlier in the same test, not with fixed numbers. Orders with fixed numbers, such as 103
 * and 123, come from the rows of orders that the shop starts with.
 */
import { beforeEach, expect, test } from 'vitest'
import type { GoodsReply } from '@/types/goods'
import type { Member } from '@/types/member'
import { refundStatus, type OrderData, type OrderRow, type Parcel, type RefundRecord } from '@/types/order'
import { openTestShop } from '../../desk/testShop'
import { worthOf } from '../orderrefund/refunds'
import type { Order } from './record'

const shop = await openTestShop()

let token: string
// `void` drops the assigned string, so the hook resolves to undefined. Vitest takes a function
// returned from this hook for a cleanup.
beforeEach(async () => void (token = await shop.logIn('user')))

/**
 * Reads `token` when it is called, so requests use the login of the current test.
 */
const ask = <Data = null>(path: string, fields = {}) => shop.post<Data>(`/api/${path}`, { token, ...fields })
const order = async (order_id: number) => (await ask<OrderData>('order/detail', { order_id })).data
/**
 * Asks for 50 rows so that a smaller page can't hide the order that a test looks for.
 */
const tab = async (order_status: string) => (await ask<{ list: OrderRow[] }>('order/lists', { order_status, page_size: 50 })).data.list.map(({ order_id }) => order_id)
const codes = ({ action }: OrderData) => action!.map(({ action }) => action)
const member = async () => (await ask<Member>('member/info')).data
const money = async () => Number((await member()).balance)

/** Buys a headset at 129 and two bears at 79, with five yuan off and free delivery. */
async function buy() {
  // The order costs 129 + 2 × 79 − 5 = 282, which this credit covers.
  await shop.dev('memberaccount/adjust', { account_type: 'balance', amount: 1000 })
  const { data } = await ask<{ order_key: string }>('ordercreate/payment', { cart_ids: '1' })
  // The key was asked for with cart row 1 alone, but the order is created with rows 1 and 3. The
  // tests below find two lines, so it is this list that counts.
  const fields = { order_key: data.order_key, cart_ids: '1,3', coupon: '{"coupon_id":1}', delivery: '{"delivery_type":"express"}', is_point: 0 }
  const { data: out_trade_no } = await ask<string>('ordercreate/create', fields)
  await ask('pay/pay', { out_trade_no, pay_type: '', is_balance: 1 })
  // An `order_id` of 0 makes the request fall back to the payment serial, the one thing known
  // about the new order here.
  return (await ask<OrderData>('order/detail', { order_id: 0, merchant_trade_no: out_trade_no })).data
}

test('an order is paid, sent in two parcels, received and evaluated, and a guest can read the evaluation', async () => {
  const { order_id, order_goods } = await buy()
  // `arrayContaining` leaves room for other orders of this member that wait to be sent.
  expect([await tab('waitsend'), codes(await order(order_id))]).toEqual([expect.arrayContaining([order_id]), ['memberBatchRefund']])
  // The order is paid but not sent, so there is nothing to receive yet.
  expect(await ask('order/takedelivery', { order_id })).toMatchObject({ code: -1 })

  await shop.dev('order/send', { order_id, parcels: 'several' })
  expect((await ask<Parcel[]>('order/package', { order_id })).data).toMatchObject([{ goods_list: [{ sku_id: 1011 }] }, { goods_list: [{ sku_id: 1041 }] }])
  expect(codes(await order(order_id))).toEqual(['memberBatchRefund', 'trace', 'memberTakeDelivery'])
  await ask('order/takedelivery', { order_id })
  // Receiving moves a sent order straight to completed, which is 10, and opens it for evaluation.
  expect(await order(order_id)).toMatchObject({ order_status: 10, is_evaluate: 1, evaluate_status: 0 })

  const rate = (goods_evaluate: object[]) => ask('goodsevaluate/add', { order_id, goods_evaluate: JSON.stringify(goods_evaluate) })
  const [first, second] = order_goods.map(({ order_goods_id }) => ({ order_goods_id, content: '很好', scores: 4 }))
  // An evaluation has to cover both lines of the order; one alone is refused.
  expect(await rate([first!])).toMatchObject({ code: -1 })
  // The calls in the array are awaited from left to right, so the second is a repeat of an
  // evaluation already stored, and is refused.
  expect([await rate([first!, second!]), await rate([first!, second!])]).toMatchObject([{ code: 0 }, { code: -1 }])
  await ask('goodsevaluate/again', { order_id, goods_evaluate: JSON.stringify([first, second].map(line => ({ ...line, again_content: '还是很好' }))) })
  // Posts without a token, as a guest would, instead of through `ask`.
  const { data } = await shop.post<{ goods_sku_detail: GoodsReply }>('/api/goodssku/detail', { goods_id: 101 })
  expect(data.goods_sku_detail.evaluate_list![0]).toMatchObject({ content: '很好', again_content: '还是很好', scores: 4 })
  expect(await order(order_id)).toMatchObject({ is_evaluate: 0 })
})

test('paid orders from before the shop opened have a paid bill, and unpaid ones an open bill', async () => {
  // Gives, for each order of a tab, the status of its bill and whether the bill's amount equals
  // the order's. The serial is taken from the order's detail, which is why each order needs two
  // more requests.
  const states = async (tab: string) => {
    const { list } = (await ask<{ list: OrderRow[] }>('order/lists', { order_status: tab, page_size: 50 })).data
    return Promise.all(list.map(async ({ order_id, pay_money }) => {
      const { out_trade_no } = await order(order_id)
      const { data } = await ask<{ pay_status: number, pay_money: string }>('pay/info', { out_trade_no })
      return [data.pay_status, data.pay_money === pay_money]
    }))
  }
  // Arrays in a Set are compared by identity, so the pairs become text first: [2, true] turns into
  // '2,true' and equal pairs fall together. An empty tab would fail here too.
  expect(new Set((await states('waitconfirm')).map(String))).toEqual(new Set(['2,true']))
  expect(await states('waitpay')).toEqual([[0, true]])
})

test('each line is refunded once, with its share of the payment, and the order closes with the last one', async () => {
  const { point, growth } = await member()
  const { order_id, order_goods, pay_money } = await buy()
  // Read after the purchase, so that the difference at the end consists of refunds alone.
  const before = await money()
  const ids = order_goods.map(({ order_goods_id }) => order_goods_id)
  const apply = (order_goods_ids: number) => ask('orderrefund/refund', { order_goods_ids, refund_type: 1, refund_reason: '不想要了' })
  const decide = (order_goods_id: number, decision: string) => shop.dev('refund/decide', { order_goods_id, decision })

  expect([await apply(ids[0]!), await apply(ids[0]!)]).toMatchObject([{ code: 0 }, { code: -1, message: '该商品正在退款中' }])
  // A refused application doesn't use up the line: the buyer can apply again.
  await decide(ids[0]!, 'refuse')
  await apply(ids[0]!)
  const stock = async () => (await ask<{ goods_sku_detail: GoodsReply }>('goodssku/detail', { sku_id: order_goods[0]!.sku_id })).data.goods_sku_detail.stock
  // Read while the refund is still undecided, so that the rise below comes from the agreement.
  const held = await stock()
  await decide(ids[0]!, 'agree')
  expect(await stock()).toBe(held + order_goods[0]!.num)
  expect(await decide(ids[0]!, 'agree')).toMatchObject({ error: 'There is nothing to decide.' })
  // The four log entries match asking, refusal, asking again and agreement; the application that
  // was turned down as a duplicate adds none.
  expect((await ask<RefundRecord>('orderrefund/detail', { order_goods_id: ids[0] })).data).toMatchObject({ refund_status: refundStatus.done, refund_log_list: { length: 4 } })
  // One line is still to be sent, so the order stays paid and waits for delivery.
  expect(await order(order_id)).toMatchObject({ order_status: 1, order_status_name: '待发货' })
  await apply(ids[1]!)
  expect(await order(order_id)).toMatchObject({ order_status_name: '退款中' })
  await decide(ids[1]!, 'agree')
  // Compares whole cents, because differences of decimal balances can be off by a tiny fraction.
  // Both shares together must give back exactly what was paid.
  expect(Math.round((await money() - before) * 100)).toBe(Math.round(Number(pay_money) * 100))
  expect(await order(order_id)).toMatchObject({ order_status: -1 })
  // The points and growth that the order had earned are gone as well.
  expect(await member()).toMatchObject({ point, growth })
})

test('several lines are refunded together or not at all, and no share is below zero', async () => {
  const { order_id, order_goods } = await buy()
  const [one, other] = order_goods.map(({ order_goods_id }) => order_goods_id)
  const apply = (order_goods_ids: string) => ask('orderrefund/refund', { order_goods_ids, refund_type: 1, refund_reason: '不想要了' })
  await apply(`${other}`)
  // One of the two lines is already being refunded, so the whole request fails and the other line
  // must stay untouched.
  expect(await apply(`${one},${other}`)).toMatchObject({ code: -1 })
  expect((await order(order_id)).order_goods).toMatchObject([{ refund_status: refundStatus.none }, { refund_status: refundStatus.asked }])

  const piece = () => ({ price: 100, num: 1 })
  // Five equal lines share 3 cents, 0.6 each. Rounding every share up to 1 would hand out 4 cents
  // to the first four and leave −1 for the last. The cast allows an order with just these fields.
  const cheap = { lines: [piece(), piece(), piece(), piece(), piece()], pay_money: 3, order_status: 3 } as Order
  const worth = cheap.lines.map(line => worthOf({ order: cheap, line, id: 0 }).cents)
  expect([Math.min(...worth), worth.reduce((sum, cents) => sum + cents)]).toEqual([0, 3])
})

test('goods that were sent have to come back before they are refunded', async () => {
  const { order_id, order_goods: [line] } = await buy()
  const order_goods_id = line!.order_goods_id
  await shop.dev('order/send', { order_id })
  await ask('orderrefund/refund', { order_goods_ids: order_goods_id, refund_type: 2, refund_reason: '不想要了' })
  await shop.dev('refund/decide', { order_goods_id })
  // Read after the first decision, so the comparison below covers the cancelled round and the
  // second one up to the sending back.
  const before = await money()
  await ask('orderrefund/delivery', { order_goods_id, refund_delivery_name: '速运', refund_delivery_no: '1' })
  // The buyer can still withdraw after he has sent the goods back; the refund then starts again
  // from the application.
  expect(await ask('orderrefund/cancel', { order_goods_id })).toMatchObject({ code: 0 })
  await ask('orderrefund/refund', { order_goods_ids: order_goods_id, refund_type: 2, refund_reason: '不想要了' })
  await shop.dev('refund/decide', { order_goods_id })
  await ask('orderrefund/delivery', { order_goods_id, refund_delivery_name: '速运', refund_delivery_no: '1' })
  expect(await money()).toBe(before)
  // The money moves when the shop confirms that the goods have arrived.
  await shop.dev('refund/decide', { order_goods_id, decision: 'received' })
  expect(await money()).toBeGreaterThan(before)
})

test('codes and cards are shown once they are paid for, and nobody sees another member\'s order', async () => {
  expect(await order(103)).toMatchObject({ goods_class: 3, virtual_goods: [{ card_info: { cardno: '884210395527' } }], is_enable_refund: 0 })
  // Order 102 exists but has another buyer.
  expect(await ask('order/detail', { order_id: 102 })).toMatchObject({ code: -1 })
  expect(await tab('waitpay')).toEqual([123])
  await ask('order/close', { order_id: 123 })
  // A closed order offers the buyer no further action.
  expect(await order(123)).toMatchObject({ order_status: -1, action: [] })
})
