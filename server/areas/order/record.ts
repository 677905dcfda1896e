/** An order as the shop keeps it, of goods and of companions alike. */
import type { DeliveryName } from '@/types/checkout'
import { orderStatus, type FormAnswer, type OrderStatus, type RefundStatus, type RefundType } from '@/types/order'
import { newId, now } from '../../desk/clock'
import { skillOf } from '../goods/catalogue'
import { games } from '../goodscategory/games'

export interface Order {
  order_id: number
  /** The buyer. */
  member_id: number
  lines: OrderLine[]
  /** Cents. */
  pay_money: number
  buyer_message: string
  order_status: OrderStatus
  /** When it came to each status. */
  times: Partial<Record<OrderStatus, number>>
  companion?: Companion
  /** What its checkout has settled. */
  purchase?: Purchase
  /** By how much the shop has changed what is to be paid, in cents. */
  adjusted?: number
  /** What has been sent, in one parcel or several. */
  parcels?: SentParcel[]
  /** The buyer shows a code where his order is handed over: when it was read there, and by whom. */
  verified?: { time: number, verifier: string, member_id?: number }
  /** What the buyer gets to see once it is paid for. */
  soldCards?: { cardno: string, password: string }[]
  /** The activity that it was bought in, and which of that activity's records it belongs to. */
  promotion?: { type: string, id: number }
  /** 0 before the buyer has rated it, 1 before he has added to that. */
  evaluations?: number
}

interface SentParcel {
  /** Places of its lines in the order. */
  lines: number[]
  /** Empty where a store's own courier brings it. */
  delivery_no: string
  sent: number
}

export interface Purchase {
  /** Cents that make up what is to be paid. */
  money: Money
  /** Points that were spent on it. */
  points: number
  /** 0 for none. */
  coupon_id: number
  /** How the goods reach the buyer. Without a `name` there is nothing to deliver. */
  delivery: { name: DeliveryName | '', title: string, store_id: number, from: string, to: string }
  receiver: { name: string, mobile: string, full_address: string, address: string }
  /** Who the buyer is in the game. */
  game?: { name: string, sn: string, region: string }
  invoice?: Invoice
  form: FormAnswer[]
  /** The member card that was bought along, by its period. */
  card_unit?: string
}

interface Invoice {
  /** 1 on paper, 2 by mail. */
  type: 1 | 2
  /** 1 a person, 2 a company. */
  title_type: number
  title: string
  taxpayer_number: string
  content: string
  full_address: string
  email: string
  /** Per cent. */
  rate: number
}

export interface Money {
  goods: number
  delivery: number
  promotion: number
  coupon: number
  point: number
  invoice: number
  invoice_delivery: number
  member_card: number
  /** What service cards have covered. */
  cards: number
}

export interface OrderLine {
  /** 0 when a member asks for company in a game, not for a service that an escort has published. */
  goods_id: number
  sku_id: number
  goods_name: string
  sku_name: string
  sku_image: string
  /** Cents. */
  price: number
  /** Pieces; of a companion's time half hours, or hours where the member has asked for it himself. */
  num: number
  /** The service card that pays for some of it, and how many cents that is. */
  card?: { item_id: number, uses: number, cents: number }
  form?: FormAnswer[]
  refund?: Refund
}

/** The goods that a line leads to, and that is rated with it. Company that was asked for by form is known by what its escort offers. */
export const goodsOf = ({ companion }: Order, { goods_id }: OrderLine) => goods_id || (companion?.skill_id ?? 0)

/** How long company is wanted: skills are sold by the half hour. */
export const hoursOf = ({ goods_id, num }: OrderLine) => goods_id ? num / 2 : num

/** How many pieces a line counts as. Company that was asked for by form is one, however long it is wanted. */
export const piecesOf = (order: Order, { goods_id, num }: OrderLine) => goods_id || isPrize(order) ? num : 1

/** Applications that have not been decided yet, or still lead to something. */
export const refundsUnderWay: RefundStatus[] = [1, 4, 5]

export const isBeingRefunded = ({ lines }: Order) => lines.some(({ refund }) => refund && refundsUnderWay.includes(refund.status))

/** An application to give a line back, and what has become of it. */
export interface Refund {
  status: RefundStatus
  refund_no: string
  type: RefundType
  reason: string
  /** Cents and points that it is about. */
  cents: number
  points: number
  remark: string
  /** When the money went back. */
  done: number
  log: { by: 'buyer' | 'shop', time: number, action: string, desc: string }[]
}

interface Companion {
  /** The game. */
  category_id: number
  /** The escort whom the buyer wants; 0 leaves it to the first who takes the order. */
  goods_dailian_id: number
  /** The escort who has taken it, 0 while nobody has. */
  dailian_id: number
  /** What the escort offers in the shop, where the buyer has asked for company by form. 0 while no escort is known, and for prizes. */
  skill_id: number
  /** How the buyer is called in the game, his code and region there. */
  name: string
  game_sn: string
  game_region: string
  /** 1 when a man is wanted, 2 for a woman. */
  sex: number
  /** Cents that the escort gets. Whatever the shop takes off his price, the shop pays. */
  fee: number
  /** Its buyer has won it, and pays nothing. */
  prize?: true
  /** The number of the notice that escorts get of the order. It grows in the order of the payments, unlike `order_id`. */
  notice: number
}

export interface CompanionOrder extends Order {
  companion: Companion
}

/** Whether the order is for a lottery prize instead of an escort's time. */
export const isPrize = ({ companion }: Order) => companion?.prize === true

export const newOrder = (wish: Pick<Order, 'member_id' | 'lines' | 'buyer_message'>): Order => ({
  order_id: newId(),
  ...wish,
  pay_money: Math.round(wish.lines.reduce((sum, { price, num }) => sum + price * num, 0)),
  order_status: orderStatus.unpaid,
  times: { [orderStatus.unpaid]: now() },
})

/** What a member says when he orders company. */
export interface CompanionWish extends Partial<Omit<Companion, 'dailian_id' | 'skill_id' | 'notice' | 'fee' | 'prize'>> {
  member_id: number
  category_id: number
  /** What the escort is to do, and on which terms. */
  service?: string
  kind?: string
  hours: number
  /** Cents for an hour. */
  price: number
  buyer_message?: string
}

/** The companion fields of an order that names neither an escort nor the buyer's account in the game. */
export const stranger = { goods_dailian_id: 0, dailian_id: 0, skill_id: 0, name: '', game_sn: '', game_region: '', sex: 0, notice: 0 }

export function newCompanionOrder({ member_id, service, kind, hours, price, buyer_message = '', ...companion }: CompanionWish): CompanionOrder {
  const { category_name, image } = gameOf(companion)
  const sku_name = [service, kind].filter(Boolean).join(' ') || category_name
  const line = { goods_id: 0, sku_id: 0, goods_name: service || category_name, sku_name, sku_image: image, price, num: hours }
  const order = newOrder({ member_id, lines: [line], buyer_message })
  const skill_id = skillOf(companion.goods_dailian_id ?? 0, companion.category_id)
  return { ...order, companion: { ...stranger, ...companion, skill_id, fee: order.pay_money } }
}

export const gameOf = ({ category_id }: Pick<Companion, 'category_id'>) => games.find(game => game.category_id === category_id)!

/** What company is called between its buyer and its escort. A service that escorts have published bears their own names, so the game says more. */
export const serviceOf = ({ companion, lines: [line] }: Order) => companion && line!.goods_id ? gameOf(companion).category_name : line!.goods_name
