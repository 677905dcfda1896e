/** The numbers of a member's open orders, and the links to them. */
import { shallowRef, watch } from 'vue'
import { store } from '@/store/state'
import type { OrderShortcut } from '@/types/diy'
import type { OrderCounts } from '@/types/order'
import { ask, onlyZero } from '../ask'
import { useStage } from '../useStage'

interface Shortcut {
  /** Its name in the shop's decoration. */
  name: OrderShortcut
  count: keyof OrderCounts
  title: string
  glyph: string
  url: string
}

export const orderShortcuts: readonly Shortcut[] = [
  { name: 'waitPay', count: 'waitpay', title: '待付款', glyph: '💳', url: '/pages_tool/order/list?status=waitpay' },
  { name: 'waitSend', count: 'waitsend', title: '待发货', glyph: '📦', url: '/pages_tool/order/list?status=waitsend' },
  { name: 'waitConfirm', count: 'waitconfirm', title: '待收货', glyph: '🚚', url: '/pages_tool/order/list?status=waitconfirm' },
  { name: 'waitUse', count: 'wait_use', title: '待使用', glyph: '🎫', url: '/pages_tool/order/list?status=wait_use' },
  { name: 'refunding', count: 'refunding', title: '退款', glyph: '↩', url: '/pages_tool/order/activist' },
]

const order_status = 'waitpay,waitsend,waitconfirm,refunding,wait_use,waitrate'
const none: OrderCounts = { waitpay: 0, waitsend: 0, waitconfirm: 0, refunding: 0, wait_use: 0, waitrate: 0 }

/** A count as a badge shows it; empty when nothing waits. */
export function countText(count: unknown): string {
  const number = Math.trunc(Number(count)) || 0
  return number > 99 ? '99+' : number > 0 ? String(number) : ''
}

/** Asks for the counts as soon as a member is logged in; `refreshOrderNum` asks again. While `wanted` is false the shop isn't asked. */
export function useOrderNum({ wanted = () => true, clearedByRefusal = false }: { wanted?: () => boolean, clearedByRefusal?: boolean } = {}) {
  const orderNum = shallowRef<Partial<OrderCounts>>(none)

  const stage = useStage()
  const refreshOrderNum = () => stage.begin(async still => {
    if (!store.token || !wanted()) return void (orderNum.value = none)
    const reply = await still(ask('/api/order/num', { order_status }, 'quiet').then(onlyZero))
    if (reply.outcome === 'accepted') orderNum.value = reply.data ?? none
    else if (clearedByRefusal && reply.outcome !== 'lost') orderNum.value = none
  })
  watch([() => store.token !== '', wanted], refreshOrderNum, { immediate: true })

  return { orderNum, refreshOrderNum }
}
