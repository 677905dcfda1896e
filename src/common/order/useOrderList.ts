/** A member's orders, by their state and by a search. */
import { reactive, ref, watch } from 'vue'
import { usePage } from '@/shell/page'
import type { OrderRow } from '@/types/order'
import { lang } from '../lang'
import { useLoginGate } from '../login/useLoginGate'
import { readLink } from '../page/scene'
import { ask, onlyZero, tellWhy } from '../ask'
import { asPage, rowsAs } from '../askPage'
import { usePagedList } from '../usePagedList'
import { useLateChanges } from './outcome'

const orderTabs = [
  { status: 'all', caption: 'all' },
  { status: 'waitpay', caption: 'waitPay' },
  { status: 'waitsend', caption: 'readyDelivery' },
  { status: 'waitconfirm', caption: 'waitDelivery' },
  { status: 'wait_use', caption: 'waitUse' },
] as const

/** `auto_close` is how long an order waits for its payment. Orders by form name their game. */
export type ListedOrder = OrderRow & { auto_close: number, category_name?: string }

/** All orders, or with the second path only those by form. */
export function useOrderList(url: '/api/order/lists' | '/api/publish/lists' = '/api/order/lists') {
  const { query } = usePage()
  const orderStatus = ref(query.status || 'all')
  const searchText = ref('')
  /** The text that was searched for. The field may hold another one by now. */
  let applied = ''
  /** The only order on the first page, if a link has asked for it. Further pages, and a list that is loaded again, show all orders. */
  let order_id = readLink(query).id('order_id')

  const list = usePagedList<ListedOrder>(async ({ page, page_size }) => {
    const asked = { page, page_size, order_status: orderStatus.value, searchText: applied }
    const reply = await ask(url, { ...asked, ...url === '/api/order/lists' && { order_id: page === 1 ? order_id : 0 } }).then(onlyZero).then(asPage)
    const { data } = reply
    if (page === 1 && reply.outcome !== 'lost') order_id = 0
    if (!data) return void tellWhy(reply)
    const auto_close = ('auto_close' in data && data.auto_close) || 0
    return rowsAs<OrderRow, ListedOrder>(data, order => ({ ...order, auto_close }))
  }, 'order_id')
  useLoginGate(() => void list.renew(), { route: () => `/pages_tool/order/list?status=${orderStatus.value}` })
  useLateChanges(list.renew)

  function search(): void {
    applied = searchText.value.trim()
    list.beginAnew()
  }
  /** Ends the search with its text. Below an empty field, the member would take what was found for all their orders. */
  watch(searchText, text => {
    if (applied && !text.trim()) search()
  })

  return reactive({
    tabs: orderTabs.map(({ status, caption }) => ({ status, name: lang(caption) })),
    orderStatus, searchText, list, search,
    ontabtap(status: string) {
      orderStatus.value = status
      list.beginAnew()
    },
  })
}

export type OrderList = ReturnType<typeof useOrderList>
