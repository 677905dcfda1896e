/** The zones of the lottery, and the zone that the page shows. */
import { reactive, ref, shallowRef, watch } from 'vue'
import { ask } from '@/common/ask'
import { NO_ANSWER, showToast } from '@/common/toast'
import { useRecord } from '@/common/useRecord'
import { useStage } from '@/common/useStage'
import type { LotteryZone, LotteryZoneInfo } from '@/types/lottery'
import { readZone, type Zone } from './wheel'

/** A tab with its zone. They change together, so that a member never pays in another zone than the chosen one. */
export interface ZonePlace {
  tab: number
  /** Undefined when the shop refuses to show the zone. */
  zone?: Zone
}

const UNREACHED = '网络错误：请求失败'

/** `linked` is the zone that a link asks for; `arrived` is called with the shop's record of each zone that opens. */
export function useZones(linked: number, arrived: (info: LotteryZoneInfo) => void) {
  const zones = shallowRef<LotteryZone[]>([])
  const shown = shallowRef<ZonePlace>({ tab: 0 })
  const loading = ref(true)
  /** The tab whose zone is loading. */
  const opening = ref<number>()
  /** The reason why no zone can be shown. */
  const reason = ref('')
  let wanted = linked

  const stage = useStage()
  function fail(why: string) {
    reason.value = why
    loading.value = false
  }

  const load = () => stage.begin(async still => {
    loading.value = true
    opening.value = undefined
    reason.value = ''
    const reply = await still(ask('/lotteryzone/api/lottery/zoneList', 'quiet'))
    if (reply.outcome === 'lost') return fail(UNREACHED)
    if (reply.outcome === 'refused') return fail(`接口错误：${reply.message || reply.code}`)
    const { data } = reply
    if (!data?.length) return fail('后台暂未配置抽奖专区')
    zones.value = data
    await open(Math.max(0, data.findIndex(({ zone_id }) => Number(zone_id) === wanted)))
  })

  const open = (tab: number) => stage.begin(async still => {
    loading.value = true
    opening.value = tab
    const zone_id = Number(zones.value[tab]!.zone_id)
    const reply = await still(ask('/lotteryzone/api/lottery/zoneInfo', { zone_id }, 'quiet'))
    loading.value = false
    opening.value = undefined
    if (reply.outcome === 'lost') return shown.value.zone ? showToast({ title: NO_ANSWER }) : fail(UNREACHED)
    wanted = 0
    if (reply.data?.zone) {
      shown.value = { tab, zone: readZone(reply.data.zone, reply.data) }
      return arrived(reply.data)
    }
    shown.value = { tab }
    showToast({ title: reply.message || '加载失败' })
  })

  /** Renews the zone that the page shows, since its price may have changed. */
  const latest = useRecord(() => ask('/lotteryzone/api/lottery/zoneInfo', { zone_id: shown.value.zone!.zone_id }, 'quiet'), () => {})
  watch(() => latest.data, info => {
    const { tab, zone } = shown.value
    if (info?.zone && Number(info.zone.zone_id) === zone?.zone_id) shown.value = { tab, zone: readZone(info.zone, info) }
  }, { flush: 'sync' })

  /** Goes back to the zone that was shown before, and drops any zone that is still loading. */
  function show(place: ZonePlace): void {
    stage.end()
    latest.drop()
    loading.value = false
    opening.value = undefined
    shown.value = place
  }

  return reactive({ zones, shown, loading, opening, reason, load, open, renew: latest.renew, show })
}

export type Zones = ReturnType<typeof useZones>
