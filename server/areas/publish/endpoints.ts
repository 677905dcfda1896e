/** Companion orders, for the pages that show only those. */
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { isCompanionOrder } from '../order/hall'
import { orderAsked, ordersAsked } from '../order/buying'
import { recordOf, rowOf } from '../order/buyerRecord'
import { gameOf } from '../order/record'
import { pageOf } from '../../desk/paging'

shop.forMember('/api/publish/lists', (form, member) => pageOf(
  ordersAsked(form, member).filter(isCompanionOrder).map(order => ({ ...rowOf(order), category_name: gameOf(order.companion).category_name })), form))

shop.forMember('/api/publish/detail', (form, member) => {
  const order = orderAsked(form, member)
  return isCompanionOrder(order) ? { ...recordOf(order), category_name: gameOf(order.companion).category_name } : refuse('订单不存在')
})
