/** Companion orders as escorts see them, page by page. */
import type { EscortOrder, EscortOrderTab, OrderCategory } from '@/types/escortOrder'
import { ask, onlyZero } from '../ask'
import { asPage, type Page } from '../askPage'
import { usePagedList, type PageRequest } from '../usePagedList'

/** Loads a page of orders. Fails with a message for the escort. */
export async function fetchOrders(tab: EscortOrderTab, { page, page_size }: PageRequest, category_id?: OrderCategory['category_id']): Promise<Page<EscortOrder>> {
  const asked = { page, limit: page_size, search_text: '', category_id, ...tab === 'paid' ? { page_size } : { order_status: tab } }
  const reply = await ask(tab === 'paid' ? '/api/order/canReceiveLists' : '/api/order/receiveLists', asked, 'quiet').then(onlyZero).then(asPage)
  if (reply.outcome === 'lost') throw new Error('网络异常，加载订单失败')
  if (reply.outcome === 'refused') throw new Error(reply.message || '加载订单失败')
  return reply.data
}

/** Tells whether the escort has got this order; undefined when the shop can't be asked. */
export async function isTaken({ order_id }: EscortOrder): Promise<boolean | undefined> {
  const taken = usePagedList(page => fetchOrders('received', page), 'order_id')
  const found = () => taken.items.some(order => order.order_id === order_id)
  do await taken.more()
  while (!found() && !taken.failed && !taken.ended)
  return found() || (taken.failed ? undefined : false)
}
