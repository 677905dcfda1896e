import { computed } from 'vue'
import { store } from '@/store/state'
import { buyTypes, type SkuBuyType } from '../goods/buyTypes'
import { useAddonGate } from '../page/useAddonGate'

/** Tells whether an activity is on. If the shop has switched it off, the page leads home. */
export function useActivityGate(activity: SkuBuyType) {
  const { addon = activity, closed = '' } = buyTypes[activity]
  useAddonGate(addon, closed)
  return computed(() => Boolean(Number(store.addonIsExist[addon])))
}
