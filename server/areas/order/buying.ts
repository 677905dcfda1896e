/** What buyers ask of their orders, and do with them. */
import { orderStatus } from '@/types/order'
import { refuse } from '../../desk/refusal'
import { ownOf } from '../member/members'
import { serialOf } from '../pay/bills'
import { shop } from '../../desk/shop'
import { allOrders } from './book'
import { billOf } from './steps'

shop.forMember('/api/order/pay', (form, member) => {
  const order = ownOf(member, allOrders()).find(({ order_id }) => order_id === form.number('order_ids')) ?? refuse('订单不存在')
  if (order.order_status !== orderStatus.unpaid) refuse('订单状态已变化，请刷新后再试')
  return serialOf(billOf(order))
})
