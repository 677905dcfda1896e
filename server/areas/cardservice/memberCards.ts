/** Service cards that members have bought, and their uses in stores. Uses by orders are counted from the lines of the orders. */
import type { MemberGoodsCard } from '@/types/checkout'
import { orderStatus, refundStatus } from '@/types/order'
import { days, newId, now } from '../../desk/clock'
import { digits } from '../../desk/digits'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { goodsById } from '../goods/catalogue'
import type { Goods } from '../goods/listing'
import { ownOf, type Account } from '../member/members'
import { allOrders } from '../order/book'
import { refundsUnderWay, type Order } from '../order/record'

export interface MemberCard {
  card_id: number
  member_id: number
  /** The goods that it was bought as, and the order; 0 for none. */
  goods_id: number
  order_id: number
  /** Seconds; 0 for ever. */
  end_time: number
  items: CardItem[]
}

/** A number of uses of one SKU. */
export interface CardItem {
  item_id: number
  card: MemberCard
  sku_id: number
  num: number
  /** The code that a verifier reads for the next use. */
  code: string
}

export interface WriteOff {
  item: CardItem
  code: string
  time: number
  verifier: string
  /** The verifier. */
  member_id: number
}

type Grant = Pick<MemberCard, 'member_id' | 'goods_id' | 'order_id' | 'end_time'>

function newCard(grant: Grant, holds: Record<number, number>, numberOf: (place: number) => number = newId): MemberCard {
  const card: MemberCard = { ...grant, card_id: newId(), items: [] }
  card.items = Object.entries(holds).map(([sku, num], place) => ({ item_id: numberOf(place), card, sku_id: Number(sku), num, code: digits(12) }))
  return card
}

const held = remember(() => ({
  cards: [newCard({ member_id: 1001, goods_id: 163, order_id: 0, end_time: now() + days(60) }, { 1211: 6, 1621: 2 }, place => place + 1)],
  writeOffs: [] as WriteOff[],
}))

/** Gives the buyer a card for each piece of the order. */
export function issueCards({ member_id, order_id }: Order, { goods_id, card }: Goods, count: number) {
  const { validity_type, validity_day, validity_time, holds } = card!
  const end_time = [0, now() + days(validity_day), validity_time][validity_type]!
  for (let piece = 0; piece < count; piece++) held.cards.push(newCard({ member_id, goods_id, order_id, end_time }, holds))
}

export const cardsOf = (member: Account) => ownOf(member, held.cards)
export const goodsOf = ({ goods_id }: MemberCard) => goodsById(goods_id)!
const termsOf = (card: MemberCard) => goodsOf(card).card!

/** The orders that an item has paid for, with how many uses each took; without closed and refunded ones. */
export const ordersWith = ({ item_id }: CardItem) => allOrders()
  .filter(({ order_status }) => order_status !== orderStatus.closed)
  .flatMap(order => order.lines
    .filter(({ card, refund }) => card?.item_id === item_id && refund?.status !== refundStatus.done)
    .map(line => ({ order, uses: line.card!.uses })))

export const writeOffsOf = (item: CardItem) => held.writeOffs.filter(writeOff => writeOff.item === item)

export const usesOf = (item: CardItem) => ordersWith(item).reduce((sum, { uses }) => sum + uses, writeOffsOf(item).length)
export const allUsesOf = ({ items }: MemberCard) => items.reduce((sum, item) => sum + usesOf(item), 0)

/** How often a card can be used altogether. */
export const totalOf = (card: MemberCard) => {
  const { card_type, common_num } = termsOf(card)
  return card_type === 'timecard' ? Infinity : card_type === 'commoncard' ? common_num : card.items.reduce((sum, { num }) => sum + num, 0)
}

/** The reason why a card can't be used any more; empty while it can. */
export function invalidReason(card: MemberCard): string {
  const refund = allOrders().find(({ order_id }) => order_id === card.order_id)?.lines.find(({ goods_id }) => goods_id === card.goods_id)?.refund
  if (refund?.status === refundStatus.done) return '已退款'
  if (refund && refundsUnderWay.includes(refund.status)) return '退款处理中'
  if (card.end_time && card.end_time <= now()) return '已过期'
  return allUsesOf(card) >= totalOf(card) ? '次数已用完' : ''
}

/** Where an item's uses are counted: on its card for all items together, or on the item itself. */
export const poolOf = (item: CardItem) => termsOf(item.card).card_type === 'commoncard' ? item.card : item

export function leftOf(item: CardItem): number {
  const { card } = item
  if (invalidReason(card)) return 0
  return termsOf(card).card_type === 'oncecard' ? item.num - usesOf(item) : totalOf(card) - allUsesOf(card)
}

/** The items of the member's cards that can pay for a SKU. */
export const itemsFor = (member: Account, sku_id: number) =>
  cardsOf(member).flatMap(({ items }) => items).filter(item => item.sku_id === sku_id && leftOf(item) > 0)

/** Tells whether all service cards from this order are still unused. */
export const isUntouched = ({ order_id }: Order) => held.cards.filter(card => card.order_id === order_id).every(card => !allUsesOf(card))

/** Finds the item that a code belongs to. For a used code, `used` names the verifier. */
export function itemWithCode(code: string): { item: CardItem, used?: WriteOff } | undefined {
  const used = held.writeOffs.find(writeOff => writeOff.code === code)
  const item = used?.item ?? held.cards.flatMap(({ items }) => items).find(one => one.code === code)
  return item && { item, used }
}

/** Takes one use. No code works twice. */
export function writeOffItem(item: CardItem, verifier: Account) {
  if (leftOf(item) <= 0) refuse(invalidReason(item.card) || '该项目的次数已用完')
  held.writeOffs.push({ item, code: item.code, time: now(), verifier: verifier.nickname, member_id: verifier.member_id })
  item.code = digits(12)
}

export const writeOffsBy = ({ member_id }: Account) => held.writeOffs.filter(writeOff => writeOff.member_id === member_id)

/** An item as a checkout offers it for paying. */
export function offered(item: CardItem): MemberGoodsCard {
  const { card, num } = item
  const total = totalOf(card)
  return {
    item_id: item.item_id, goods_name: goodsOf(card).goods_name, card_type: termsOf(card).card_type, num, use_num: usesOf(item),
    total_num: Number.isFinite(total) ? total : 0, total_use_num: allUsesOf(card), end_time: card.end_time,
  }
}
