/** The sums and the buttons of presale orders at a given moment, by the shop's clock. */
import type { MoneyText } from '@/types/member'
import { refundStatus } from '@/types/order'
import type { PresaleAction, PresaleOrderRecord, PresaleStatus } from '@/types/presale'

export const tabs: { value: PresaleStatus | '', name: string }[] = [
  { value: '', name: '全部' }, { value: 0, name: '待付款' }, { value: 1, name: '待付尾款' }, { value: 2, name: '已完成' }, { value: -1, name: '已关闭' },
]

/** The sum that is to be paid next, or the order's total. */
export function sumOf({ order_status, pay_deposit_money, final_money, order_money }: PresaleOrderRecord): [name: string, amount: MoneyText] {
  if (order_status === 0) return ['待付定金：', pay_deposit_money]
  return order_status === 1 ? ['待付尾款：', final_money] : ['合计：', order_money]
}

const mayPayFinal = ({ refund_status, order_status, pay_start_time, pay_end_time }: PresaleOrderRecord, now: number) =>
  refund_status !== refundStatus.asked && order_status !== -1 && pay_start_time < now && now < pay_end_time

/** The next moment at which the order's buttons change. */
export const nextChange = ({ pay_start_time, pay_end_time }: PresaleOrderRecord, now: number) =>
  [pay_start_time + 1, pay_end_time].find(moment => moment > now)

interface PresaleButton {
  action: PresaleAction
  title: string
  disabled: boolean
}

export const buttonsOf = (order: PresaleOrderRecord, now: number): PresaleButton[] => (order.action ?? [])
  .filter(({ action }) => action !== 'refundDeposit' || (order.refund_status !== refundStatus.asked && order.is_deposit_back === 0))
  .map(entry => ({ ...entry, disabled: entry.action === 'orderPayFinal' && !mayPayFinal(order, now) }))
