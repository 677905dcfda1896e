/** An order as the shop keeps it, of goods and of companions alike. */
import { orderStatus, type OrderStatus } from '@/types/order'
import { newId, now } from '../../desk/clock'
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
  /** Pieces, or hours with a companion. */
  num: number
}

export interface Companion {
  /** The game. */
  category_id: number
  /** The escort whom the buyer wants; 0 leaves it to the first who takes the order. */
  goods_dailian_id: number
  /** The escort who has taken it, 0 while nobody has. */
  dailian_id: number
  /** How the buyer is called in the game, his code and region there. */
  name: string
  game_sn: string
  game_region: string
  /** What escorts know the order's notice by. It grows by when orders are paid for, unlike `order_id`. */
  notice: number
}

export interface CompanionOrder extends Order {
  companion: Companion
}

export const newOrder = (wish: Pick<Order, 'member_id' | 'lines' | 'buyer_message'>): Order => ({
  order_id: newId(),
  ...wish,
  pay_money: Math.round(wish.lines.reduce((sum, { price, num }) => sum + price * num, 0)),
  order_status: orderStatus.unpaid,
  times: { [orderStatus.unpaid]: now() },
})

/** What a member says who wants company. */
export interface CompanionWish extends Partial<Omit<Companion, 'dailian_id' | 'notice'>> {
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

export function newCompanionOrder({ member_id, service, kind, hours, price, buyer_message = '', ...companion }: CompanionWish): CompanionOrder {
  const { category_name, image } = gameOf(companion)
  const line = { goods_id: 0, sku_id: 0, goods_name: service || category_name, sku_name: kind || category_name, sku_image: image, price, num: hours }
  return {
    ...newOrder({ member_id, lines: [line], buyer_message }),
    companion: { goods_dailian_id: 0, dailian_id: 0, name: '', game_sn: '', game_region: '', notice: 0, ...companion },
  }
}

export const gameOf = ({ category_id }: Pick<Companion, 'category_id'>) => games.find(game => game.category_id === category_id)!
