import { computed, ref, watch } from 'vue'
import { store } from '@/store/state'
import { getLocation } from '../phone/location'

/** The member's position. `moved` runs when it changes. The phone isn't asked if the shop has switched positions off. */
export function useWhereabouts(moved: () => void) {
  const failed = ref(false)
  const place = computed(() => store.location ? { latitude: store.location.latitude, longitude: store.location.longitude } : undefined)

  function locate(): void {
    if (Number(store.mapConfig.wap_is_open) !== 1) return
    failed.value = false
    getLocation({ fail: () => (failed.value = true) })
  }
  if (!store.location) locate()
  watch(() => JSON.stringify(place.value), moved)

  return { place, failed, locate }
}
