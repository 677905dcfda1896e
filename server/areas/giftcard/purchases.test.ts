/*
 * Buys gift cards through the shop's requests and checks when the cards arrive, what they cost and
 * which purchases are refused. `buy` prices a purchase and creates it, `pay` then settles its
 * serial number from the balance, and `orders` and `cards` show the result. Each test starts with
 * a fresh session and a topped-up balance, so a payment that fails does so because of the rule
 * under test and not for want of money.
 */
import { beforeEach, expect, test } from 'vitest'
import type { GiftcardOrder, GiftcardPurchase, MemberGiftcard } from '@/types/giftcard'
import type { PayInfo } from '@/types/payment'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

let token: string
beforeEach(async () => {
  token = await shop.logIn('newbie')
  await shop.dev('memberaccount/adjust', { account: 'newbie', account_type: 'balance', amount: 1000 })
})

const lists = async <Item>(path: string, fields = {}) => (await shop.post<{ list: Item[] }>(path, { token, ...fields })).data.list
const orders = () => lists<GiftcardOrder>('/giftcard/api/order/lists', { order_status: 'all' })
/**
 * Leaves out cards that were given away, unless a test asks otherwise.
 */
const cards = (fields = {}) => lists<MemberGiftcard>('/giftcard/api/membercard/lists', { status: 'all', is_transfer: 0, ...fields })

/**
 * Creates the purchase once and also returns `create`, which sends the same request with the same
 * `order_key`, so that a test can repeat it.
 */
async function buy(fields: Record<string, string | number>) {
  const asked = { token, num: 1, ...fields }
  const { data: costs } = await shop.post<GiftcardPurchase>('/giftcard/api/ordercreate/calculate', asked)
  const create = () => shop.post<string>('/giftcard/api/ordercreate/create', { ...asked, order_key: costs.order_key })
  return { costs, create, serial: (await create()).data }
}

const pay = (out_trade_no: string) => shop.post<{ pay_success?: boolean }>('/api/pay/pay', { token, out_trade_no, is_balance: 1, pay_type: '' })

test('a paid purchase brings its cards with the chosen face, and no order of goods', async () => {
  // Media ids are the offer's id times 10 plus the place from 1, so 32 is the second face of card
  // 3, the crown. The path sent along names another picture and must have no effect, as the cover
  // below shows.
  const { costs, create, serial } = await buy({ giftcard_id: 3, media_id: 32, media_path: 'upload/member/other.png', num: 3 })
  expect(costs).toMatchObject({ item_money: '99.00', pay_money: '297.00', num: 3 })
  // The same order key gives the same serial number, so a repeated request doesn't make a second
  // purchase. The next check finds one order, and no cards before payment.
  expect((await create()).data).toBe(serial)
  expect([(await orders()).length, (await cards()).length]).toEqual([1, 0])
  expect((await pay(serial)).data.pay_success).toBe(true)

  const [order] = await orders()
  expect(order).toMatchObject({ order_status: 'complete', pay_money: '297.00', card_cover: 'upload/giftcard/crown.jpg' })
  // Three cards were bought, so three separate ones arrive, each with the chosen face.
  expect((await cards({ order_id: order!.order_id })).map(({ card_cover, status }) => [card_cover, status])).toEqual(Array(3).fill(['upload/giftcard/crown.jpg', 'to_use']))
  expect(await lists('/api/order/lists')).toEqual([])
  expect((await shop.post<PayInfo>('/api/pay/info', { out_trade_no: serial })).data.order_id).toBe(0)
})

test('a recalculation keeps its order key', async () => {
  const { costs } = await buy({ giftcard_id: 1 })
  // The number changes from one to two under the same key: 2 × 95.00 = 190.00.
  const { data } = await shop.post<GiftcardPurchase>('/giftcard/api/ordercreate/calculate', { token, giftcard_id: 1, num: 2, order_key: costs.order_key })
  expect(data).toMatchObject({ order_key: costs.order_key, pay_money: '190.00' })
})

test('the balance can\'t pay for a stored-value card, even if the phone asks for it', async () => {
  const { serial } = await buy({ giftcard_id: 1 })
  // Otherwise money could be turned into more money: 95 yuan of balance would buy a card worth
  // 100. The purchase stays unpaid and brings no card.
  expect((await pay(serial)).code).toBeLessThan(0)
  expect([(await orders())[0]!.order_status, await cards()]).toEqual(['topay', []])
})

test('a card that costs nothing is there at once', async () => {
  await shop.dev('giftcard/offer', { giftcard_id: 1, price: 0 })
  // Nothing is paid here: creating a purchase with a price of 0 completes it and issues the card.
  await buy({ giftcard_id: 1 })
  expect([(await orders())[0]!.order_status, (await cards()).length]).toEqual(['complete', 1])
})

test('a purchase is closed or paid for, not both', async () => {
  const [first, second] = [await buy({ giftcard_id: 3 }), await buy({ giftcard_id: 3 })]
  await pay(first.serial)
  // The list has the newest first, so the second purchase, which is still unpaid, comes before the
  // first.
  const [unpaid, paid] = await orders()
  const close = (order?: GiftcardOrder) => shop.post('/giftcard/api/order/close', { token, order_id: order!.order_id })
  // A paid purchase can't be closed. Closing the unpaid one twice succeeds both times, so a
  // repeated tap does no harm.
  expect([(await close(paid)).code, (await close(unpaid)).code, (await close(unpaid)).code]).toEqual([-1, 0, 0])
  expect((await pay(second.serial)).code).toBeLessThan(0)
  // One card, from the first purchase: the late payment for the closed one brought nothing.
  expect((await cards()).length).toBe(1)
})

test.each([
  ['no card', { num: 0 }, '购买数量有误'],
  ['half a card', { num: 1.5 }, '购买数量有误'],
  ['far too many cards', { num: 1e9 }, '每次最多购买100张'],
  ['an unknown card', { giftcard_id: 99 }, '礼品卡不存在'],
])('a purchase of %s is refused', async (_, fields, words) => {
  // Each case overrides one field of an otherwise valid purchase, so the message belongs to that
  // field alone. Refusal comes at the calculation, before an order exists.
  expect((await shop.post('/giftcard/api/ordercreate/calculate', { token, giftcard_id: 1, num: 1, ...fields })).message).toBe(words)
})
