import type { OrderStatus } from '@/types/order'
import { ask } from '../ask'

/** Asks the shop whether an order has come to a state; undefined when it can't be learnt. */
export const hasBecome = (order_id: number, status: OrderStatus) => async () => {
  const { data: order } = await ask('/api/order/detail', { order_id, merchant_trade_no: '' }, 'twice')
  return order && order.order_status === status
}
