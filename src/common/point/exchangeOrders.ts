/** The states of a member's exchanges, and the page that each exchange opens. */
import type { ExchangeOrderRecord } from '@/types/pointExchange'
import { clientPicture } from '../images'
import { redirectTo } from '../page/navigation'

const states: Readonly<Record<number, [title: string, icon: string] | undefined>> = {
  0: ['待支付', 'order-icon'], 1: ['已完成', 'order-icon-received'], [-1]: ['已关闭', 'order-icon-close'],
}

export function exchangeState({ order_status }: Pick<ExchangeOrderRecord, 'order_status'>) {
  const [title = '', icon] = states[order_status] ?? []
  return { title, icon: icon && clientPicture(`order/${icon}.png`) }
}

/** Whether an exchange can still be paid or closed. */
export const isOpenExchange = ({ type, order_status }: Pick<ExchangeOrderRecord, 'type' | 'order_status'>) =>
  type === 1 && order_status === 0

/** Opens the page of an exchange. For goods that is the order by which they are sent. */
export function openExchange({ type, relate_order_id, order_id }: Pick<ExchangeOrderRecord, 'type' | 'relate_order_id' | 'order_id'>): void {
  if (type === 1 && relate_order_id) redirectTo('/pages_tool/order/detail', { order_id: relate_order_id })
  else redirectTo('/pages_tool/order/detail_point', { order_id })
}
