/** Companion orders: paid by a member, announced to the escorts, taken by one of them and completed by him. */
import { ORDER_COMPLETED, ORDER_OPEN, ORDER_TAKEN, type EscortOrder } from '@/types/escortOrder'
import { newId, now, timeText } from '../../desk/clock'
import { control } from '../../desk/controls'
import { demoOrders } from './demoOrders'
import { mustPassGates } from '../member/escortGates'
import { games } from '../goodscategory/games'
import { accountNamed, type Account } from '../member/members'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { announceOrder, withdrawNotice } from './orderNotices'
import { refuse } from '../../desk/refusal'

/** What a member asks for. */
export interface OrderWish {
  /** The member and how he is called. */
  buyer: number
  nickname: string
  /** The game. */
  category_id: number
  /** The escort whom he wants; 0 leaves it to the first who takes the order. */
  chosen: number
  service: string
  kind: string
  hours: number
  /** Cents. */
  hourly: number
  /** Who he is in the game: his name, code and region there. */
  player: string
  code: string
  region: string
  remark: string
}

export interface CompanionOrder extends OrderWish {
  order_id: number
  paid_at: number
  /** The escort who has taken it, 0 while it is open. */
  taker: number
  completed: boolean
}

const plainWish: OrderWish = {
  buyer: 0, nickname: '', category_id: 0, chosen: 0, service: '', kind: '普通单', hours: 1, hourly: 0, player: '', code: '', region: '', remark: '',
}

const book = remember(() => ({
  orders: demoOrders.map(({ minutesAgo, ...wish }): CompanionOrder => {
    const paid_at = now() - minutesAgo * 60
    return { ...plainWish, taker: 0, completed: false, ...wish, order_id: paid_at, paid_at }
  }),
}))

/** The order is paid: from now on escorts can take it, and are told so. */
export function placeOrder(wish: OrderWish): CompanionOrder {
  const order = { ...wish, order_id: newId(), paid_at: now(), taker: 0, completed: false }
  book.orders.push(order)
  const { order_id, category_id, chosen } = order
  announceOrder({ order_id, category_id, category_name: gameOf(order).category_name, ...chosen && { type: 'designated' } }, chosen)
  return order
}

export function takeOrder(orderId: number, escort: Account) {
  const order = orderById(orderId)
  if (order.taker) refuse('订单已被抢')
  if (order.chosen && order.chosen !== escort.member_id) refuse('该订单已指定其他陪玩师')
  mustPassGates(escort)
  order.taker = escort.member_id
  withdrawNotice(orderId)
}

export function completeOrder(orderId: number, escort: Account) {
  const order = orderById(orderId)
  if (order.taker !== escort.member_id) refuse('只有接单的陪玩师可以完成订单')
  if (order.completed) refuse('订单已完成')
  order.completed = true
}

const orderById = (id: number) => book.orders.find(({ order_id }) => order_id === id) ?? refuse('订单不存在')

/** The newest first. */
const ordersWith = (test: (order: CompanionOrder) => boolean) => book.orders.filter(test).reverse()

/** What this escort could take. */
export const openOrdersFor = ({ member_id }: Account) => ordersWith(({ taker, chosen }) => !taker && (!chosen || chosen === member_id))

export const ordersTakenBy = ({ member_id }: Account) => ordersWith(({ taker }) => taker === member_id)

const gameOf = ({ category_id }: OrderWish) => games.find(game => game.category_id === category_id)!

const stages = {
  open: { order_status: ORDER_OPEN, status: 'pending_accept', statusText: '待接单' },
  taken: { order_status: ORDER_TAKEN, status: 'processing', statusText: '进行中' },
  completed: { order_status: ORDER_COMPLETED, status: 'completed', statusText: '已完成' },
} satisfies Record<string, Partial<EscortOrder>>

const stageOf = ({ taker, completed }: CompanionOrder) => stages[completed ? 'completed' : taker ? 'taken' : 'open']

/** The order as escorts see it. */
export function listed(order: CompanionOrder): EscortOrder {
  const { order_id, paid_at, chosen, nickname, service, kind, hours, hourly, player, code, region, remark } = order
  const { category_name, image } = gameOf(order)
  const money = moneyText(Math.round(hours * hourly))
  return {
    order_id, order_no: `PW${order_id}`, ...stageOf(order), goods_dailian_id: chosen, nickname,
    goods_name: service, sku_name: kind, sku_image: image, sku_spec_format: '', server: category_name,
    order_money: money, pay_money: money, num: hours.toFixed(2),
    name: player, game_name: category_name, game_sn: code, game_region: region,
    buyer_message: remark, createTime: timeText(paid_at), create_time: paid_at,
  }
}

control('order/place', 'A member has ordered a companion and paid: any escort, or the one whose account is given.', {
  from: 'user', escort: '', game: games.map(({ category_name }) => category_name), service: '排位上分', hours: 2, price: 45, remark: '会开麦就行',
}, ({ from, escort, game, service, hours, price, remark }) => {
  const { member_id, nickname } = accountNamed(from)
  return placeOrder({
    ...plainWish, buyer: member_id, nickname, chosen: escort ? accountNamed(escort).member_id : 0,
    category_id: games.find(({ category_name }) => category_name === game)!.category_id,
    service, hours, hourly: Math.round(price * 100), player: nickname, code: 'DD-10086', region: '华东一区', remark,
  })
})
