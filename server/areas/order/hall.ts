/** The hall where escorts find companion orders: which ones each of them sees, and how. */
import type { EscortOrder } from '@/types/escortOrder'
import { orderStatus, type OrderStatus } from '@/types/order'
import { allOrders, orderNumber } from './book'
import { timeText } from '../../desk/clock'
import { accountWith, type Account } from '../member/members'
import { moneyText } from '../../desk/money'
import { gameOf, hoursOf, isBeingRefunded, isPrize, serviceOf, type CompanionOrder, type Order } from './record'

export const isCompanionOrder = (order: Order): order is CompanionOrder => order.companion !== undefined

export const companionOrders = () => allOrders().filter(isCompanionOrder)

/** Tells whether an escort may take an order: not their own, nor one for another escort, nor one that asks for the other sex. */
export const isFor = ({ member_id: buyer, companion: { goods_dailian_id, sex: wanted } }: CompanionOrder, { member_id, sex }: Account) =>
  buyer !== member_id && (goods_dailian_id ? goods_dailian_id === member_id : !wanted || wanted === sex)

/** The orders that this escort could take, the latest payment first. */
export const openOrdersFor = (escort: Account) => companionOrders()
  .filter(order => order.order_status === orderStatus.paid && isFor(order, escort) && !isBeingRefunded(order))
  .sort((one, other) => other.companion.notice - one.companion.notice)

export const ordersTakenBy = ({ member_id }: Pick<Account, 'member_id'>) => companionOrders()
  .filter(({ companion }) => companion.dailian_id === member_id)
  .reverse()

const stages: Partial<Record<OrderStatus, Pick<EscortOrder, 'status' | 'statusText'>>> = {
  [orderStatus.paid]: { status: 'pending_accept', statusText: '待接单' },
  [orderStatus.taken]: { status: 'processing', statusText: '进行中' },
  [orderStatus.completed]: { status: 'completed', statusText: '已完成' },
  [orderStatus.closed]: { status: 'cancelled', statusText: '已关闭' },
}

export function listed(order: CompanionOrder): EscortOrder {
  const { order_id, order_status, buyer_message, companion: { fee, goods_dailian_id, name, game_sn, game_region } } = order
  const { category_name } = gameOf(order.companion)
  const line = order.lines[0]!
  const { sku_name } = line
  const goods_name = serviceOf(order)
  // The service's picture is the escort's portrait, which would look like the buyer's beside the buyer's name.
  const sku_image = line.goods_id ? gameOf(order.companion).image : line.sku_image
  const prize = isPrize(order)
  const money = moneyText(fee)
  const create_time = order.times[orderStatus.unpaid]!
  return {
    order_id, order_no: orderNumber(order), order_status, ...stages[order_status]!, ...isBeingRefunded(order) && { statusText: '退款中' }, goods_dailian_id,
    nickname: accountWith(order.member_id).nickname,
    goods_name: prize && line.num > 1 ? `${goods_name} ×${line.num}` : goods_name, sku_name, sku_image, sku_spec_format: '',
    ...prize && { service_order_type: '兑换奖品' }, server: goods_name === category_name ? '' : category_name,
    order_money: money, pay_money: money, num: prize ? '' : hoursOf(line).toFixed(2),
    name, game_name: category_name, game_sn, game_region, buyer_message, create_time, createTime: timeText(create_time),
  }
}
