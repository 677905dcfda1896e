import { computed } from 'vue'
import { store } from '@/store/state'
import { buyTypes, type SkuBuyType } from '../goods/buyTypes'
import { useAddonGate } from '../page/useAddonGate'

/** For a page of an activity: sends its reader home while the shop has switched the activity off, and tells whether it is on. */
export function useActivityGate(activity: SkuBuyType) {
  const { addon = activity, closed = '' } = buyTypes[activity]
  useAddonGate(addon, closed)
  return computed(() => Boolean(store.addonIsExist[addon]))
}
