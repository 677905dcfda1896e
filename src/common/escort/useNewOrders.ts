import { onBeforeUnmount, onMounted } from 'vue'
import { onShow } from '@/shell/page'
import type { EscortNewOrder } from '@/types/escortOrder'
import { onEscortNewOrder, refreshEscortVoiceRemind } from './newOrders'

/** For pages of escorts: new orders are announced, and the page hears of each batch. */
export function useNewOrders(heard?: (orders: EscortNewOrder[]) => void): void {
  let leave: (() => void) | undefined
  onShow(refreshEscortVoiceRemind)
  onMounted(() => (leave = onEscortNewOrder(heard)))
  onBeforeUnmount(() => leave?.())
}
