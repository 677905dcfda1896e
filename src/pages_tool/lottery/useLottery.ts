/** The page where members draw prizes: its zones, the draws, and what the member has. */
import { computed, reactive, watch } from 'vue'
import { useLoginOffer } from '@/common/login/useLoginGate'
import { ask, asSettings } from '@/common/ask'
import { asPage } from '@/common/askPage'
import { showToast } from '@/common/toast'
import { useRecord } from '@/common/useRecord'
import { toCents } from '@/common/values/cents'
import { onShow, usePage } from '@/shell/page'
import { changeQuery } from '@/shell/stack'
import { store } from '@/store/state'
import { useDraws } from './useDraws'
import { useZones } from './useZones'

export function useLottery() {
  useLoginOffer()
  const page = usePage()
  const zones = useZones(Number(page.query.zone_id), ({ balance }) => {
    // The zone's answer may bring an older balance than the one that was loaded since.
    if (store.token) account.data ??= { balance }
  })

  const account = useRecord(() => ask('/lotteryzone/api/lottery/balance', 'quiet').then(asSettings), () => {})
  const purse = reactive({
    balance: computed(() => store.token ? toCents(account.data?.balance) : 0),
    async renew() {
      await account.load()
      return !account.failed
    },
  })

  const records = useRecord(
    () => ask('/lotteryzone/api/lottery/recentRecords', { page_size: 8 + draws.waiting, zone_id: zones.shown.zone!.zone_id }, 'quiet').then(asPage),
    () => {},
  )
  const renewRecords = () => void (store.token && zones.shown.zone && records.load())

  const draws = useDraws(zones, purse, () => {
    void purse.renew()
    // During the draws the wheel and the price were those of the purchase. They may have changed since.
    void zones.renew()
    renewRecords()
  })
  watch(() => zones.shown.zone?.zone_id, zone_id => {
    records.data = undefined
    // The page's address names the zone, so that a login or a reload leads back to it.
    if (zone_id) changeQuery(page, { ...page.query, zone_id: String(zone_id) })
    renewRecords()
  })

  onShow(() => {
    if (!zones.shown.zone) return void zones.load()
    if (!draws.spinning) void zones.renew()
    if (store.token) void purse.renew()
    renewRecords()
  })

  function switchZone(tab: number): void {
    if (draws.spinning) showToast({ title: '抽奖中…' })
    else if (tab in zones.zones) void zones.open(tab)
  }

  return reactive({
    zones, draws, purse, records, renewRecords, switchZone,
    shownRecords: computed(() => records.data?.list.filter(({ create_time = Number.MAX_VALUE }) => create_time < draws.secretFrom) ?? []),
  })
}

export type Lottery = ReturnType<typeof useLottery>
