// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { getStorage, removeStorage, setStorage } from '@/shell/phone/storage'
import { openPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { useGiftcardOffer } from './useGiftcardOffer'
import { useGiftcardCheckout } from './useGiftcardCheckout'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

const CALCULATE = '/giftcard/api/ordercreate/calculate'
const CREATE = '/giftcard/api/ordercreate/create'
const KEY = 'giftcardOrderCreateData'

let shop: ScriptedShop
const openPayment = vi.fn(async () => true)
beforeEach(() => {
  removeStorage(KEY)
  vi.mocked(redirectTo).mockClear()
  openPayment.mockClear()
  shop = scriptShop()
  shop.answers['/api/cart/lists'] = () => []
  shop.answers[CREATE] = () => 'S1'
  logIn(7)
})

const faces = [{ media_id: 21, media_path: 'heart.jpg' }, { media_id: 22, media_path: 'bear.jpg' }]
async function sell(card: object, query: Record<string, string>) {
  shop.answers['/giftcard/api/giftcard/detail'] = () => ({ giftcard_id: 12, card_name: '心意卡', card_cover: 'cover.jpg', ...card })
  const opened = openPage(useGiftcardOffer, { query })
  await flushPromises()
  return { ...opened, offer: opened.used }
}

test('the chosen face is handed to the checkout, once for two taps', async () => {
  const { offer, page, show } = await sell({ media_list: faces }, { scene: 'id-12%26source_member-5' })
  expect([page.title, offer.image, getStorage('source_member')]).toEqual(['心意卡', faces[0], 5])
  offer.choose(faces[1]!)
  show()
  await flushPromises()
  void offer.buy()
  void offer.buy()
  expect(getStorage(KEY)).toEqual({ ...faces[1], num: 1, giftcard_id: 12 })
  await vi.waitFor(() => expect(vi.mocked(redirectTo).mock.calls).toEqual([['/pages_promotion/giftcard/payment']]))
})

test('a card without faces to choose from is sold without one', async () => {
  const { offer } = await sell({ media_list: [] }, { id: '12' })
  void offer.buy()
  expect(getStorage(KEY)).toEqual({ num: 1, giftcard_id: 12 })
})

async function checkOut(price = 95) {
  shop.answers[CALCULATE] = ({ num, buyer_message }) => Number(num) > 100
    ? refuse('每次最多购买100张')
    : { order_key: 'k', card_right_type: 'balance', num: Number(num), buyer_message, item_money: price, pay_money: `${price * Number(num)}.00` }
  setStorage(KEY, { ...faces[0], num: 1, giftcard_id: 12 })
  const opened = openPage(() => useGiftcardCheckout(openPayment))
  await flushPromises()
  return { ...opened, buying: opened.used }
}

test('the quantity stays when the page is shown again, and a lost answer leads to no second order', async () => {
  const { buying, show } = await checkOut()
  await buying.changeNumber(3, () => {})
  show()
  await flushPromises()
  expect(buying.purchase).toMatchObject({ num: 3, pay_money: '285.00' })
  delete shop.answers[CREATE]
  await buying.checkout.create()
  shop.answers[CREATE] = () => 'S1'
  await buying.checkout.create()
  const [first, second] = shop.sent(CREATE)
  expect(first).toMatchObject({ order_key: 'k', num: '3', media_id: '21', giftcard_id: '12' })
  expect(second).toEqual(first)
  expect(openPayment).toHaveBeenCalledWith('S1')
})

test('a quantity that the shop refuses is taken back, and an empty field sends nothing', async () => {
  const { buying } = await checkOut()
  const takeBack = vi.fn()
  await buying.changeNumber('', takeBack)
  expect(shop.count(CALCULATE)).toBe(1)
  await buying.changeNumber(101, takeBack)
  expect([takeBack.mock.calls.length, shop.toasts, buying.purchase?.num]).toEqual([1, ['每次最多购买100张'], 1])
  expect(buying.checkout.failed).toBe(false)
})

test('quantity and message outlast a reload; quantities that were typed in haste and refused don\'t', async () => {
  const { buying, leave, page } = await checkOut()
  await buying.changeNumber(3, () => {})
  buying.checkout.saveBuyerMessage('谢谢')
  const takeBack = vi.fn()
  await Promise.all([999, 9999].map(num => buying.changeNumber(num, takeBack)))
  expect([takeBack.mock.calls.length, buying.purchase?.num, buying.checkout.failed]).toEqual([1, 3, false])
  leave()
  const { used: again } = openPage(() => useGiftcardCheckout(openPayment), { query: page.query })
  await flushPromises()
  expect(again.purchase).toMatchObject({ num: 3, buyer_message: '谢谢' })
})

test('cards that cost nothing are bought without a payment, and the list of purchases opens', async () => {
  const { buying } = await checkOut(0)
  await buying.checkout.create()
  await vi.waitFor(() => expect(redirectTo).toHaveBeenCalledWith('/pages_promotion/giftcard/order_list', {}, 'redirectTo'))
  expect(openPayment).not.toHaveBeenCalled()
})
