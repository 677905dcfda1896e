/** Facts that pages take from an order's record. */
import { orderStatus, type OrderData, type OrderGoods, type OrderRow } from '@/types/order'
import { recordOf } from '../values/json'

/** An escort's goods can be told by its picture, which has a full address. */
export const isEscortGoods = ({ sku_image }: Pick<OrderGoods, 'sku_image'>) => /https?:\/\//.test(sku_image)

/** Pictures on other servers may exist in one size alone. */
export const pictureSize = (goods: Pick<OrderGoods, 'sku_image'>) => isEscortGoods(goods) ? undefined : 'mid'

export const stateIcon = ({ order_status_action }: OrderData) => recordOf(order_status_action).icon ?? ''

export const pickupStore = ({ delivery_store_info }: OrderData) => recordOf(delivery_store_info)

export const evaluateCaption = ({ evaluate_status }: Pick<OrderRow, 'evaluate_status'>) => evaluate_status ? '追评' : '评价'

/** The button for a line's refund: it opens the form, or the application that there is. Undefined where neither is possible. */
export function refundButton(order: OrderData, { refund_status, refund_status_name }: OrderGoods) {
  if (refund_status) return { text: refund_status_name, page: '/pages_tool/order/refund_detail' } as const
  const mayApply = order.is_enable_refund && order.order_scene === 'online' && order.promotion_type !== 'blindbox'
  if (mayApply) return { text: order.order_status === orderStatus.completed ? '申请售后' : '申请退款', page: '/pages_tool/order/refund' } as const
}

/** A part of a sum, in cents. A part of 0 is only shown with `always`. */
export type SumRow = [label: string, cents: number, sign?: '+' | '-' | '', always?: boolean]
