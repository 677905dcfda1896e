import { onBeforeUnmount, onMounted } from 'vue'
import { onShow } from '@/shell/page'
import type { EscortNewOrder } from '@/types/escortOrder'
import { onEscortNewOrder, resumeEscortVoiceRemind } from './escortVoiceRemind'

/** For pages of escorts: new orders are announced, and the page hears of each batch. */
export function useEscortVoice(heard?: (orders: EscortNewOrder[]) => void): void {
  let leave: (() => void) | undefined
  onShow(resumeEscortVoiceRemind)
  onMounted(() => (leave = onEscortNewOrder(heard)))
  onBeforeUnmount(() => leave?.())
}
