/** The members' open checkouts, and the choices made there. */
import { randomBytes } from 'node:crypto'
import type { Delivery, PaymentData } from '@/types/checkout'
import { remember } from '../../desk/memory'
import type { Account } from '../member/members'
import type { Order } from '../order/record'
import { basketOf, type BasketLine, type CheckoutForm } from './basket'
import { isVirtual, type Choice } from './quote'

/** The seller of a purchase: the shop at its usual terms, or an activity at its own. */
export interface Seller {
  /** The lines that are bought. Refuses goods that this member can't buy at all. */
  basketOf: (form: CheckoutForm, member: Account) => BasketLine[]
  /** The activity's facts for the checkout. */
  info?: (form: CheckoutForm, member: Account) => Partial<PaymentData>
  /** It takes neither coupons nor points, and no member card is bought along. */
  plain?: boolean
  /** Its parcels are free. */
  sendsFree?: (form: CheckoutForm) => boolean
  /** The activity's record that the order will belong to, such as a group. If this refuses, there is no order. */
  enrol?: (form: CheckoutForm, member: Account) => Order['promotion']
}

export const usual: Seller = { basketOf }

/** The checkouts by their keys. Each makes one order, however often it is asked to. */
const checkouts = remember(() => ({ known: new Map<string, Checkout>() }))

interface Checkout {
  member_id: number
  seller: Seller
  /** Returns the serial of the order's bill, once there is an order. */
  serial?: () => string
}

export function newKey({ member_id }: Account, seller = usual): string {
  const key = randomBytes(12).toString('hex')
  checkouts.known.set(key, { member_id, seller })
  return key
}

export const checkoutWith = (key: string) => checkouts.known.get(key)

/** The record that a field holds as JSON text; empty if the field is missing. */
export const jsonIn = <Fields extends object>(form: CheckoutForm, name: 'coupon' | 'delivery' | 'member_goods_card' | 'member_address' | 'form_data') =>
  (form.text(name) ? form.json(name) : {}) as Partial<Fields>

export function choiceIn(form: CheckoutForm, member: Account, seller = usual): Choice {
  const lines = seller.basketOf(form, member)
  const { delivery_type = '' } = jsonIn<Delivery>(form, 'delivery')
  return {
    member, lines,
    coupon_id: seller.plain ? 0 : Number(jsonIn<{ coupon_id: number }>(form, 'coupon').coupon_id) || 0,
    usesPoints: !seller.plain && form.number('is_point') === 1,
    delivery: isVirtual(lines) ? '' : delivery_type,
    sendsFree: seller.sendsFree?.(form),
    invoice: form.number('is_invoice') !== 1 ? 0 : form.number('invoice_type') === 2 ? 2 : 1,
    card_unit: !seller.plain && form.number('is_open_card') === 1 && offersCard(member) ? form.text('member_card_unit') : '',
    goodsCards: jsonIn<Record<string, number>>(form, 'member_goods_card') as Record<string, number>,
  }
}

export const offersCard = ({ member_level_type }: Account) => !member_level_type
