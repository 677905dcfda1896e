/*
 * Runs member cards through the shop's own requests, from issue to credit, redemption, gift,
 * expiry and activation. Most tests get a card from `issue`, whose helpers act as the card's
 * owner, and then compare what the requests answer with the status that the card shows afterwards.
 * `token` is the giver's session and `friend` the receiver's; both are renewed before each test.
 * Time passes only where a test advances the shop's clock, and refunds are decided through the
 * developer controls, so the order of the steps within a test matters.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import type { PaymentData } from '@/types/checkout'
import type { GiftcardTransfer, MemberGiftcard } from '@/types/giftcard'
import { refundStatus, type OrderData } from '@/types/order'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

let token: string
let friend: string
beforeEach(async () => {
  token = await shop.logIn('newbie')
  friend = await shop.logIn('escort')
})

/**
 * Ids of offers in offers.ts, so the tests depend on their terms: 100 yuan of balance, three
 * pieces to pick, three fixed goods, a card valid for 30 days, and one that its buyer keeps.
 */
const MONEY = 1
const PICK_THREE = 2
const SNACKS = 3
const CODE = 4
const KEPT = 6

/**
 * The inner `token` hides the outer one on purpose: requests must come from the account that holds
 * the card. `fields` are spread last, so a call can override the token or the card.
 */
async function issue(giftcard_id: number, account = 'newbie') {
  const { member_card_id } = await shop.dev<{ member_card_id: number }>('giftcard/issue', { account, giftcard_id })
  const token = await shop.logIn(account)
  const post = <Data = null>(path: string, fields = {}) => shop.post<Data>(`/giftcard/api/${path}`, { token, member_card_id, ...fields })
  return {
    detail: async () => (await post<MemberGiftcard>('membercard/detail')).data,
    credit: () => post('carduse/balanceuse'),
    // Gives the gift's number, or null when the shop refuses to make a gift of the card.
    offer: async (blessing = '生日快乐') => (await post<string>('membercard/blessing', { blessing })).data,
    // Redeems as a checkout does: the first request prices the order and hands out an `order_key`,
    // the second repeats the same fields with that key. If the first is refused, its answer is
    // returned, so a test can read the message whichever step refuses.
    async redeem(fields = {}, delivery_type = 'store') {
      const asked = { delivery: JSON.stringify({ delivery_type, store_id: 1 }), ...fields }
      const load = await post<PaymentData>('giftcardordercreate/payment', asked)
      return load.code ? load : post<string>('giftcardordercreate/create', { ...asked, order_key: load.data.order_key })
    },
  }
}

const take = (no: string, by = friend) => shop.post('/giftcard/api/transfer/transfer', { token: by, no })
const look = (no: string) => shop.post<GiftcardTransfer>('/giftcard/api/transfer/blessingdetail', { no })
const cardsOf = async (token: string, fields = {}) =>
  (await shop.post<{ list: MemberGiftcard[] }>('/giftcard/api/membercard/lists', { token, status: 'all', ...fields })).data.list
const balance = async () => (await shop.post<{ balance: string }>('/api/memberaccount/info', { token, account_type: 'balance' })).data.balance
/**
 * Relies on the order list having the newest order first.
 */
const newestOrder = async (by = token) => (await shop.post<{ list: OrderData[] }>('/api/order/lists', { token: by })).data.list[0]!
/**
 * `chosen([1541, 2])` becomes `[{"sku_id":1541,"num":2}]` as JSON text, the form in which the
 * choice is sent.
 */
const chosen = (...pieces: [sku_id: number, num: number][]) => ({ goods_sku_list: JSON.stringify(pieces.map(([sku_id, num]) => ({ sku_id, num }))) })

test('a stored value is credited once, however often the member asks', async () => {
  const { credit, detail } = await issue(MONEY)
  // The elements are awaited from left to right, so the balance is read after both credits. It
  // would be 200.00 if the second request, which also answers 0, paid out again.
  expect([(await credit()).code, (await credit()).code, await balance(), (await detail()).status]).toEqual([0, 0, '100.00', 'used'])
})

describe('a goods card', () => {
  test('becomes an order whose goods cost nothing', async () => {
    const { redeem, detail } = await issue(PICK_THREE)
    // Two pieces of one SKU and one of another make the three that the card asks for; both SKUs
    // are on its list.
    expect((await redeem(chosen([1541, 2], [1511, 1]))).code).toBe(0)
    const order = await newestOrder()
    expect(order).toMatchObject({ pay_money: '0.00', order_status: 1, goods_num: 3 })
    expect((await shop.post<OrderData>('/api/order/detail', { token, order_id: order.order_id })).data.pay_type_name).toBe('')
    expect(await detail()).toMatchObject({ status: 'used', use_order_id: order.order_id })
    // The same card is tried with another valid choice, so the refusal can only come from the
    // order made before.
    expect((await redeem(chosen([1541, 3]))).message).toBe('该礼品卡已使用')
  })

  test('hands out a code at once', async () => {
    expect((await (await issue(CODE)).redeem({}, '')).code).toBe(0)
    expect(await newestOrder()).toMatchObject({ pay_money: '0.00', order_status: 10 })
  })

  // The card wants exactly three pieces from its list. The first two cases miss the number with 2
  // and 4; the last has the right number, but SKU 1081 isn't among those on offer.
  test.each([
    ['too few goods', [[1541, 2]], '请选择3件商品'],
    ['too many goods', [[1541, 2], [1511, 2]], '请选择3件商品'],
    ['goods that it doesn\'t hold', [[1081, 3]], '所选商品不在可选范围内'],
  ] as [string, [number, number][], string][])('can\'t be redeemed for %s', async (_, pieces, words) => {
    expect((await (await issue(PICK_THREE)).redeem(chosen(...pieces))).message).toBe(words)
  })

  test('counts as used while its delivery is unpaid, and can be used again when no payment comes', async () => {
    const { redeem, detail } = await issue(SNACKS, 'user')
    await redeem({}, 'local')
    const order = await newestOrder(await shop.logIn('user'))
    expect([order.pay_money, (await detail()).status]).toEqual(['6.00', 'used'])
    // One second more than half an hour. The unpaid order is closed by then, and `statusOf`
    // doesn't count closed orders, so the card opens again without being changed itself.
    await shop.dev('clock/advance', { seconds: 1801 })
    expect((await detail()).status).toBe('to_use')
  })

  test('can be used again when its order is refunded, which takes all of its goods', async () => {
    const { redeem, detail } = await issue(SNACKS)
    await redeem()
    const { order_id, order_goods } = await newestOrder()
    // The card holds three SKUs, so the order has three lines. The steps below use these ids to
    // ask for one line or for the whole order.
    const ids = order_goods.map(({ order_goods_id }) => order_goods_id)
    const apply = (order_goods_ids: string) =>
      shop.post('/api/orderrefund/refund', { token, order_goods_ids, refund_type: 1, refund_reason: '不想要了', refund_remark: '' })
    const decide = (decision: string) => shop.dev('refund/decide', { order_goods_id: ids[1]!, decision })
    // With no earlier request on the order, asking for a single line is refused; the goods of one
    // card go back together.
    expect((await apply(`${ids[0]}`)).message).toContain('一起退')
    // The order's page offers no refund of a single line either.
    expect((await shop.post<OrderData>('/api/order/detail', { token, order_id })).data).toMatchObject({ is_enable_refund: 0, action: [{ action: 'memberBatchRefund' }] })

    await apply(ids.join())
    await decide('refuse')
    // After a refused request, applying again for one line is accepted. Cancelling through that
    // one line then puts all three back to no refund, which shows that the lines move together.
    expect((await apply(`${ids[0]}`)).code).toBe(0)
    await shop.post('/api/orderrefund/cancel', { token, order_goods_id: ids[0] })
    expect((await newestOrder()).order_goods.map(({ refund_status }) => refund_status)).toEqual(Array(3).fill(refundStatus.none))
    await apply(ids.join())
    // Asking for a refund doesn't free the card yet. It opens only once the refund is agreed to,
    // and then no longer names an order.
    expect((await detail()).status).toBe('used')
    await decide('agree')
    expect(await detail()).toMatchObject({ status: 'to_use', use_order_id: 0 })
  })
})

describe('a gift', () => {
  test('belongs to the first friend who takes it, by any of its numbers', async () => {
    const { offer, detail, credit } = await issue(MONEY)
    // Two numbers for the same card, with different blessings. The checks below tell from the
    // blessing which number was used.
    const [first, second] = [await offer('早点休息'), await offer()]
    expect(first).toMatch(/^[^-]{20,}$/)
    expect((await take(first, token)).message).toBe('不能领取自己送出的礼品卡')
    // The second call repeats the first, as a double tap would. It succeeds without issuing
    // another card, which the friend's list at the end confirms by holding exactly one gift.
    expect([(await take(first)).code, (await take(first)).code]).toEqual([0, 0])
    // The second number was never used, but it leads to the same card, so it is worth nothing once
    // the card is taken.
    expect((await take(second, await shop.logIn('escort2'))).message).toBe('该礼品卡已被领取')

    expect((await look(second)).data).toMatchObject({ is_transfer: 1, is_self: 0 })
    expect(await detail()).toMatchObject({ is_transfer: 1, blessing: '早点休息', to_member_nickname: '沈知意' })
    expect((await credit()).message).toBe('该礼品卡已被领取')
    expect(await cardsOf(friend, { source: 'gift' })).toMatchObject([{ status: 'to_use', from_member_nickname: '刚下载的阿柚', is_transfer: 0 }])
  })

  test('can\'t be taken once its giver has used the card', async () => {
    const { offer, redeem, detail } = await issue(SNACKS)
    const no = await offer()
    await redeem()
    // Looking at the gift is refused just like taking it. The giver's card still counts as not
    // given away, since no friend ever got it.
    expect([(await take(no)).message, (await look(no)).message, (await detail()).is_transfer]).toEqual(['该礼品卡已使用', '该礼品卡已使用', 0])
  })

  test('can\'t be used by its giver once it was taken, not even from a checkout that was open before', async () => {
    const { offer, redeem } = await issue(SNACKS)
    await take(await offer())
    expect((await redeem()).message).toBe('该礼品卡已被领取')
  })

  test('can\'t be made of a card that only its buyer may use', async () => {
    // The refusal shows as null data, because `offer` returns the data alone and not the message.
    expect(await (await issue(KEPT)).offer()).toBeNull()
  })
})

test('an expired card can\'t be used, and a card keeps its last day when it is given away', async () => {
  const { offer } = await issue(CODE)
  await take(await offer())
  const [{ member_card_id, valid_time }] = await cardsOf(friend) as [MemberGiftcard]
  // 0 would mean that the card never ends, and the expiry below would then prove nothing. The
  // friend's card has its end from the giver's card.
  expect(valid_time).toBeGreaterThan(0)
  // The offer is valid for 30 days, so 31 days are past the end.
  await shop.dev('clock/advance', { seconds: 31 * 86_400 })
  expect((await shop.post('/giftcard/api/giftcardordercreate/payment', { token: friend, member_card_id })).message).toBe('该礼品卡已过期')
  expect((await cardsOf(friend, { status: 'expire' })).length).toBe(1)
})

test('a card on paper is activated once, by a member who knows its password', async () => {
  const { card_no, card_cdk } = await shop.dev<Record<string, string>>('giftcard/print', { giftcard_id: SNACKS })
  const activate = (by: string, password = card_cdk!) => shop.post<number | null>('/giftcard/api/activate/activate', { token: by, card_no: card_no!, card_cdk: password })
  // A wrong password isn't an error: the answer has code 0 and no card id.
  expect(await activate(token, '')).toMatchObject({ code: 0, data: null })
  const { data } = await activate(token)
  // Activating again as the same member returns the same card id. Another member is refused even
  // with the right password.
  expect((await activate(token)).data).toBe(data)
  expect((await activate(friend)).message).toBe('该卡已被激活')
  expect((await cardsOf(token)).map(({ member_card_id }) => member_card_id)).toEqual([data])
})

test('members can\'t see each other\'s cards', async () => {
  // Takes the id of a card that another account really has. The answer is the same as for an id
  // that doesn't exist, so it doesn't reveal that the card is there.
  const [{ member_card_id }] = await cardsOf(await shop.logIn('user')) as [MemberGiftcard]
  expect((await shop.post('/giftcard/api/membercard/detail', { token, member_card_id })).message).toBe('礼品卡不存在')
})
