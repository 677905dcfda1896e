/** The prizes that the member has won, grouped by kind, and the way to exchange them. */
import { computed, reactive, watch } from 'vue'
import { useOwnRecords } from '@/common/member/useOwnRecords'
import { useLateChanges } from '@/common/order/outcome'
import { redirectTo } from '@/common/page/navigation'
import { ask } from '@/common/ask'
import { asPage, rowsAs, type Page } from '@/common/askPage'
import { showToast } from '@/common/toast'
import { timeStampTurnTime } from '@/common/values/time'
import type { LotteryPrizeRecord } from '@/types/lottery'
import { isTold } from './login'

/** Prizes of the same kind whose exchange is equally far. */
interface PrizeGroup extends Pick<LotteryPrizeRecord, 'award_id' | 'award_name' | 'award_image' | 'zone_name' | 'exchange_status'> {
  key: string
  record_ids: number[]
  count: number
  /** The time when the last of them was won, in seconds. */
  latest: number
}

const tabs = [{ value: '', name: '全部' }, { value: 0, name: '待兑换' }, { value: 1, name: '已兑换' }] as const
type Tab = typeof tabs[number]['value']

const nothing: Record<Tab, string> = { '': '还没有中奖记录，快去抽一发吧', 0: '没有待兑换的奖品', 1: '没有已兑换的奖品' }

async function fetchPrizes(page: number, page_size: number, tab: Tab): Promise<Page<LotteryPrizeRecord> | undefined> {
  const reply = await ask('/lotteryzone/api/lottery/myPrize', { page, page_size, status: tab === '' ? undefined : tab }, 'quiet').then(asPage)
  if (reply.data) return rowsAs(reply.data, asPrize)
  if (reply.outcome === 'lost') showToast({ title: '网络错误' })
  else if (!isTold(reply)) showToast({ title: reply.message || '加载失败' })
}

const asPrize = (prize: Partial<LotteryPrizeRecord>) => ({
  ...prize, record_id: Number(prize.record_id) || 0, award_id: Number(prize.award_id) || 0, award_name: prize.award_name || '未知奖品',
  exchange_status: Number(prize.exchange_status) || 0, create_time: Number(prize.create_time) || 0,
}) as LotteryPrizeRecord

export function groupsOf(prizes: readonly LotteryPrizeRecord[]): PrizeGroup[] {
  const groups = new Map<string, PrizeGroup>()
  for (const { record_id, create_time, ...prize } of prizes) {
    const key = [prize.exchange_status, prize.award_id || `“${prize.award_name}”`].join()
    const group = groups.get(key) ?? { ...prize, key, record_ids: [], count: 0, latest: 0 }
    groups.set(key, { ...group, record_ids: [...group.record_ids, record_id], count: group.count + 1, latest: Math.max(group.latest, create_time) })
  }
  return [...groups.values()]
}

export const wonAt = ({ latest }: PrizeGroup) => timeStampTurnTime(latest, 'Y-m-d H:i')

export function usePrizes() {
  const records = useOwnRecords<LotteryPrizeRecord, Tab>(tabs, ({ page, page_size }, tab) => fetchPrizes(page, page_size, tab), 'record_id', '', 100)
  const { list } = records
  // When an escort takes or completes the order for a prize, the member gets a message. The list is renewed then.
  useLateChanges(() => void list.renew())
  // All pages are loaded, since only then the number of prizes of a kind is known.
  watch(() => list.page && !list.loading && !list.failed && !list.ended, unfinished => unfinished && void list.more())

  function exchange({ award_id, record_ids, count }: PrizeGroup): void {
    const known = record_ids.filter(id => id > 0)
    if (known.length) redirectTo('/pages_tool/lottery/exchange', { award_id, record_ids: known.join(), count })
    else showToast({ title: '记录异常，请刷新后重试' })
  }

  return reactive({
    records, exchange,
    groups: computed(() => groupsOf(list.items)),
    nothing: computed(() => nothing[records.tab]),
  })
}
