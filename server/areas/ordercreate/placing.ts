/** Turns a checkout into its order. */
import type { Buyer, Delivery, FilledForms } from '@/types/checkout'
import type { FormAnswer } from '@/types/order'
import { refuse } from '../../desk/refusal'
import { takeFromCart } from '../cart/carts'
import { imageOf, nameOf } from '../goods/catalogue'
import { changeAccount } from '../memberaccount/ledger'
import type { Account } from '../member/members'
import { defaultAddress, reaches } from '../memberaddress/addresses'
import { enter } from '../order/book'
import { newOrder, unnamed, type Order, type Purchase } from '../order/record'
import { billOf } from '../order/steps'
import { serialOf } from '../pay/bills'
import { isOpen, stores } from '../store/stores'
import { cartIds, type CheckoutForm } from './basket'
import { checkoutWith, choiceIn, jsonIn, type Seller } from './checkouts'
import { COURIER_FROM, courierFrom, INVOICE_RATE, isVirtual, quote, type Choice } from './quote'

/** Makes the order for a key, once. A repeated request gets the first answer again. */
export function createOnce(form: CheckoutForm, member: Account, make: (seller: Seller) => () => string): string {
  const checkout = checkoutWith(form.text('order_key'))
  if (checkout?.member_id !== member.member_id) return refuse('订单信息已过期，请重新下单')
  checkout.serial ??= make(checkout.seller)
  return checkout.serial()
}

/** The order that a checkout asks for. Refuses if it can't be had on these terms any more. */
export function agreedIn(form: CheckoutForm, member: Account, seller: Seller) {
  const choice = choiceIn(form, member, seller)
  const broken = choice.lines.find(({ error }) => error)
  if (broken) refuse(`${broken.ware.goods.goods_name}：${broken.error}`)
  if (choice.lines.length > 1 && choice.lines.some(({ ware }) => ware.goods.skill)) refuse('陪玩服务需要单独下单')
  const { priced, money, pay, coupon_id } = quote(choice)
  if (choice.delivery === 'local' && money.goods < courierFrom(money)) refuse(`商品满${COURIER_FROM / 100}元起送`)
  if (choice.coupon_id && !coupon_id) refuse('优惠券已不可用，请重新选择')
  const wantsLostCard = priced.some(({ ware: { sku: { sku_id } }, cards }) =>
    choice.goodsCards[sku_id] && !cards.some(({ item_id }) => item_id === choice.goodsCards[sku_id]))
  if (wantsLostCard) refuse('次卡已不可用，请重新选择')
  const { form_data = [], goods_form = {} } = jsonIn<FilledForms>(form, 'form_data')

  const purchase: Purchase = {
    money, points: money.point, coupon_id, card_unit: choice.card_unit, form: answers(form_data),
    ...destination(form, choice), invoice: invoiceIn(form, choice),
  }
  const wish = {
    member_id: member.member_id, buyer_message: form.text('buyer_message').slice(0, 100),
    lines: priced.map(({ ware, num, price, card }) => ({
      goods_id: ware.goods.goods_id, sku_id: ware.sku.sku_id, goods_name: ware.goods.goods_name, sku_name: nameOf(ware), sku_image: imageOf(ware),
      price, num, card, form: answers(goods_form[ware.sku.sku_id]?.form_data),
    })),
  }
  return { wish, purchase, pay, companion: companionIn(choice, purchase) }
}

export const create = (form: CheckoutForm, member: Account) => createOnce(form, member, seller => {
  const { wish, purchase, pay, companion } = agreedIn(form, member, seller)
  const order = enter({ ...newOrder(wish), pay_money: pay, purchase, companion, promotion: seller.enrol?.(form, member) })
  changeAccount({
    member_id: member.member_id, account_type: 'point', account_data: -purchase.points, from_type: 'order', remark: '购物抵扣', type_tag: order.order_id,
  })
  takeFromCart(cartIds(form))
  return () => serialOf(billOf(order))
})

/** The companion fields of an order that buys an escort's time. */
function companionIn({ lines }: Choice, { game }: Purchase): Order['companion'] {
  const { ware: { goods: { skill, category_id, dailian_id }, sku }, num } = lines[0]!
  if (!skill) return
  const player = game && { name: game.name, game_sn: game.sn, game_region: game.region }
  return { ...unnamed, ...player, category_id, goods_dailian_id: dailian_id, fee: sku.cents * num }
}

const answers = (filled: unknown): FormAnswer[] => Array.isArray(filled)
  ? (filled as FormAnswer[]).map(({ controller, value, val, img_lists }) => ({ controller, value: { title: String(value?.title ?? '') }, val: String(val ?? ''), img_lists }))
  : []

/** How the order is delivered, and to whom. */
function destination(form: CheckoutForm, { delivery: name, member, lines }: Choice): Pick<Purchase, 'delivery' | 'receiver' | 'game'> {
  const { delivery_type_name = '', store_id = 0, buyer_ask_delivery_time: time, member_address } = jsonIn<Delivery & { member_address?: Buyer }>(form, 'delivery')
  const buyer = member_address ?? jsonIn<Buyer>(form, 'member_address')
  const { gameName, gameSn = '', gameRegion = '' } = buyer
  const contact = { name: buyer.name ?? member.nickname, mobile: buyer.mobile ?? member.mobile, full_address: '', address: '' }
  const game = gameName ? { name: gameName, sn: gameSn, region: gameRegion } : undefined
  const nothing = { name: '' as const, title: '', store_id: 0, from: '', to: '' }
  if (isVirtual(lines)) return { delivery: nothing, receiver: contact, game }
  if (!name) refuse('请选择配送方式')
  const delivery = { name, title: delivery_type_name, store_id: Number(store_id) || 0, from: time?.start_date ?? '', to: time?.end_date ?? '' }
  const store = stores.find(known => known.store_id === delivery.store_id)
  if (name !== 'express' && !(store && isOpen(store))) refuse('所选门店暂不可用，请重新选择')
  if (name === 'store') return { delivery, receiver: contact, game }
  const address = defaultAddress(member, name === 'local' ? 2 : 1) ?? refuse('请先选择您的收货地址', -1, { error_code: 10 })
  if (name === 'local' && !reaches(store!, address)) refuse('超出配送范围，请选择其他门店', -1, { error_code: 12 })
  return { delivery, receiver: { name: address.name, mobile: address.mobile, full_address: address.full_address, address: address.address } }
}

const invoiceIn = (form: CheckoutForm, { invoice }: Choice): Purchase['invoice'] => invoice
  ? {
      type: invoice, title_type: form.number('invoice_title_type'), title: form.text('invoice_title'), taxpayer_number: form.text('taxpayer_number'),
      content: form.text('invoice_content'), full_address: form.text('invoice_full_address'), email: form.text('invoice_email'), rate: INVOICE_RATE,
    }
  : undefined
