/** Orders of gift cards. They are kept apart from all other orders. */
import type { GiftcardOrder } from '@/types/giftcard'
import { days, newId, now } from '../../desk/clock'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { ownOf, type Account } from '../member/members'
import { orderNumber } from '../order/book'
import type { CheckoutForm } from '../ordercreate/basket'
import { checkoutWith, newKey } from '../ordercreate/checkouts'
import { createOnce } from '../ordercreate/placing'
import { billKind, serialOf } from '../pay/bills'
import { cardsFrom, issue } from './memberCards'
import { coverOf, mediaOf, offerOnSale, offerWith, rightOf } from './offers'

interface Purchase {
  order_id: number
  member_id: number
  giftcard_id: number
  /** The path of the chosen face; empty for none. */
  face: string
  num: number
  /** Cents for one card. */
  price: number
  buyer_message: string
  order_status: GiftcardOrder['order_status']
  create_time: number
}

const book = remember(() => ({ purchases: demoPurchases() }))

function demoPurchases(): Purchase[] {
  const usual = { member_id: 1001, face: 'upload/giftcard/heart.jpg', buyer_message: '' }
  return [
    { ...usual, order_id: 1, giftcard_id: 2, num: 2, price: 129_00, order_status: 'complete', create_time: now() - days(4) },
    { ...usual, order_id: 2, giftcard_id: 5, num: 1, face: '', price: 480_00, order_status: 'close', create_time: now() - days(1) },
  ]
}

const purchaseWith = (id: number) => book.purchases.find(({ order_id }) => order_id === id) ?? refuse('订单不存在')

const billFor = billKind('giftcardorder', {
  isOpen: id => purchaseWith(id).order_status === 'topay',
  settled({ subject }) {
    const purchase = purchaseWith(subject)
    const { member_id, giftcard_id, face, order_id, num } = purchase
    purchase.order_status = 'complete'
    const card = { member_id, giftcard_id, order_id, face: face || coverOf(offerWith(giftcard_id)), from_member_id: 0 }
    for (let count = 0; count < num; count++) issue(card)
  },
  // A stored-value card may cost less than it is worth, so the balance can't pay for it.
  takesBalance: id => rightOf(offerWith(purchaseWith(id).giftcard_id)) !== 'balance',
})

const billOf = ({ order_id, member_id, giftcard_id, num, price }: Purchase) =>
  billFor({ subject: order_id, member_id, cents: price * num, pay_body: `${offerWith(giftcard_id).card_name} × ${num}` })

const MOST = 100

/** The purchase that a request asks for. Price and face come from the offer, whatever the phone sends. */
function wishIn(form: CheckoutForm): Pick<Purchase, 'giftcard_id' | 'face' | 'num' | 'price' | 'buyer_message'> {
  const offer = offerOnSale(form.number('giftcard_id'))
  const num = form.number('num')
  if (!Number.isInteger(num) || num < 1) refuse('购买数量有误')
  if (num > MOST) refuse(`每次最多购买${MOST}张`)
  return {
    giftcard_id: offer.giftcard_id, num, price: offer.price, buyer_message: form.text('buyer_message').slice(0, 100),
    face: mediaOf(offer).find(({ media_id }) => media_id === form.number('media_id'))?.media_path ?? '',
  }
}

/** The key of the order. A recalculation keeps the key that the first one gave. */
const keyFor = (form: CheckoutForm, member: Account) =>
  checkoutWith(form.text('order_key'))?.member_id === member.member_id ? form.text('order_key') : newKey(member)

shop.forMember('/giftcard/api/ordercreate/calculate', (form, member) => {
  const { giftcard_id, face, num, price, buyer_message } = wishIn(form)
  const offer = offerWith(giftcard_id)
  return {
    order_key: keyFor(form, member), card_right_type: rightOf(offer), card_cover: face, order_name: offer.card_name,
    item_money: moneyText(price), num, buyer_message, pay_money: moneyText(price * num), giftcard_info: { card_right_type: rightOf(offer) },
  }
})

shop.forMember('/giftcard/api/ordercreate/create', (form, member) => createOnce(form, member, () => {
  const purchase: Purchase = { ...wishIn(form), order_id: newId(), member_id: member.member_id, order_status: 'topay', create_time: now() }
  book.purchases.push(purchase)
  return () => serialOf(billOf(purchase))
}))

const names = { topay: '待支付', complete: '已完成', close: '已关闭' }

function recordOf(purchase: Purchase): GiftcardOrder {
  const { order_id, giftcard_id, face, num, price, buyer_message, order_status, create_time } = purchase
  const offer = offerWith(giftcard_id)
  const sum = moneyText(price * num)
  return {
    order_id, order_no: orderNumber({ order_id, times: { 0: create_time } }), out_trade_no: serialOf(billOf(purchase)), order_name: offer.card_name,
    order_status, order_status_name: names[order_status], card_right_type: rightOf(offer), card_cover: face, card_price: moneyText(price), num,
    goods_money: sum, order_money: sum, pay_money: sum, buyer_message, create_time, giftcard_info: { card_right_type: rightOf(offer) },
  }
}

const purchasesOf = (member: Account) => ownOf(member, book.purchases)

shop.forMember('/giftcard/api/order/lists', (form, member) => {
  const status = form.text('order_status')
  return pageOf(purchasesOf(member).filter(({ order_status }) => !status || status === 'all' || status === order_status).reverse().map(recordOf), form)
})

shop.forMember('/giftcard/api/order/detail', (form, member) => {
  const purchase = form.pick('order_id', purchasesOf(member))
  const own = cardsFrom(purchase.order_id).filter(({ given }) => !given)
  return { ...recordOf(purchase), card_list: own.map(({ member_card_id }) => ({ member_card_id })) }
})

shop.forMember('/giftcard/api/order/close', (form, member) => {
  const purchase = form.pick('order_id', purchasesOf(member))
  if (purchase.order_status === 'complete') refuse('该订单已支付，不能关闭')
  purchase.order_status = 'close'
})
