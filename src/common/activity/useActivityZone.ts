/** A page with everything that an activity sells. */
import { reactive, ref, watchEffect } from 'vue'
import { onShow, usePage } from '@/shell/page'
import type { SkuBuyType } from '../goods/buyTypes'
import { useReferral } from '../page/scene'
import { ask } from '../ask'
import { readableGround, readColour, textOn } from '../theme/colour'
import { useLiveList, type PagedSource } from '../usePagedList'
import { useActivityGate } from './useActivityGate'

export interface ActivityZone<Item extends object> {
  /** Whether the shop has switched the activity on. */
  open: boolean
  list: PagedSource<Item>
  /** The background colour that the shop has chosen for the zone. */
  ground?: string
}

/** The last known colour of each zone, so that a zone doesn't change its colour before the member's eyes when it opens again. */
const grounds = new Map<SkuBuyType, string | undefined>()

/** `fetch` and `key` are those of `usePagedList`. A `plain` zone has no colour of its own. */
export function useActivityZone<Item extends object>(
  activity: SkuBuyType, fetch: Parameters<typeof useLiveList<Item>>[0], key: keyof Item & string, { plain = false } = {},
): ActivityZone<Item> {
  const page = usePage()
  const open = useActivityGate(activity)
  useReferral()
  const list = useLiveList<Item>(fetch, key)

  const ground = ref(grounds.get(activity))
  if (!plain) {
    onShow(async () => {
      const { data: look } = await ask('/api/config/promotionZoneConfig', { name: activity }, 'twice')
      if (look === undefined) return
      const colour = readColour(look?.bg_color)
      ground.value = colour && readableGround(colour)
      grounds.set(activity, ground.value)
    })
  }
  watchEffect(() => {
    page.barColors = ground.value ? { text: textOn(ground.value), background: ground.value } : undefined
  })

  return reactive({ open, list, ground }) as ActivityZone<Item>
}
