/** The escorts who took the most orders in a game during a period. */
import { computed, reactive, ref, watch } from 'vue'
import { readLink } from '@/common/page/scene'
import { ask, asSettings } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useRecord } from '@/common/useRecord'
import { listOf } from '@/common/values/json'
import { onPullDownRefresh, usePage } from '@/shell/page'
import { stopPullDownRefresh } from '@/shell/stack'
import type { Answer } from '@/types/endpoints'
import type { RankedEscort, RankPeriod } from '@/types/rank'

export const periods: { value: RankPeriod, name: string, word: string }[] = [
  { value: 'day', name: '日榜', word: '今日' },
  { value: 'week', name: '周榜', word: '本周' },
  { value: 'month', name: '月榜', word: '本月' },
  { value: 'total', name: '总榜', word: '总榜' },
]

const LOST = '网络错误，请稍后重试'

export function useRanking() {
  const { query } = usePage()
  const category_id = readLink(query).id('category_id') || 72
  const period = ref<RankPeriod>('total')
  /** The reason why the last ranking failed to load. */
  const fault = ref(LOST)
  const board = useRecord<Answer<'/api/rank/escort'>>(() => {
    fault.value = LOST
    return ask('/api/rank/escort', { category_id, period: period.value, limit: 10 }, 'quiet').then(asSettings)
  }, ({ message }) => void (fault.value = message))
  void board.load()

  /** The link's name for the game, until the shop has sent its own. */
  const categoryName = ref(query.category_name || '地铁护航')
  watch(() => board.data?.category?.category_name, name => name && (categoryName.value = name))

  function switchPeriod(value: RankPeriod): void {
    if (value === period.value) return
    period.value = value
    board.data = undefined
    void board.load()
  }

  onPullDownRefresh(async () => {
    await board.load()
    stopPullDownRefresh()
    if (board.failed && board.data) showToast({ title: fault.value })
  })

  return reactive({
    period, switchPeriod, board, fault, categoryName,
    ranking: computed(() => listOf<RankedEscort>(board.data?.ranking)),
    periodWord: computed(() => periods.find(({ value }) => value === period.value)!.word),
  })
}
