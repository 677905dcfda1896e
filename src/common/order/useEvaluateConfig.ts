import { shallowRef } from 'vue'
import { onShow } from '@/shell/page'
import type { EvaluateConfig, OrderRow } from '@/types/order'
import { ask } from '../ask'

/** Tells of an order whether its buyer may rate it now: the shop may have switched that off. */
export function useEvaluateConfig() {
  const evaluateConfig = shallowRef<EvaluateConfig>({ evaluate_audit: 1, evaluate_show: 0, evaluate_status: 1 })
  onShow(async () => {
    evaluateConfig.value = (await ask('/api/goodsevaluate/config', 'twice')).data ?? evaluateConfig.value
  })
  return ({ is_evaluate }: Pick<OrderRow, 'is_evaluate'>) => evaluateConfig.value.evaluate_status === 1 && is_evaluate === 1
}
