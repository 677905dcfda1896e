/** The escorts of one category, page by page, with their voices. */
import { reactive, ref, watch } from 'vue'
import { onShow } from '@/shell/page'
import { store } from '@/store/state'
import type { Category, DisplayConfig, EscortGoodsItem } from '@/types/category'
import type { DiyCategoryEntry } from '@/types/diy'
import { useVoice } from '../escort/useVoice'
import { askPage } from '../askPage'
import { PAGE_SIZE, usePagedList } from '../usePagedList'

const orders: Record<string, { order: string, sort: string } | undefined> = {
  sales: { order: 'sale_num', sort: 'desc' },
  price: { order: 'discount_price', sort: 'asc' },
  news: { order: 'create_time', sort: 'desc' },
}

interface Section {
  category: Category
  value: DiyCategoryEntry
  /** The member sees the section, or soon will. Before that it loads nothing. */
  active: boolean
  /** The member is looking at this section. */
  selected: boolean
}

/** A switch that the shop leaves out is on. */
const shownUnlessOff = { show_recent_orders: true, show_voice_preview: true, show_reward: true } satisfies DisplayConfig

export function useEscortList(section: Section) {
  const voice = useVoice()
  /** The index of the chosen category in `child_list`; -1 for all of them. */
  const categoryId = ref(-1)
  const displayConfig = reactive({ ...shownUnlessOff })

  const list = usePagedList<EscortGoodsItem>(async ({ page, page_size }, isCurrent) => {
    const { category_id } = section.category.child_list?.[categoryId.value] ?? section.category
    const { order, sort } = orders[section.value.sortWay ?? ''] ?? { order: '', sort: '' }
    const found = await askPage('/api/goods/memberDlGoodsLists', { page, page_size, goods_state: 1, category_id, order, sort }, isCurrent)
    if (found && isCurrent()) {
      if (found.display_config) Object.assign(displayConfig, shownUnlessOff, found.display_config)
      // A renewed list comes as a whole. The voices below its first page have been preloaded already.
      voice.preload(found.list.slice(0, PAGE_SIZE).map(({ goods_voice }) => goods_voice))
    }
    return found
  }, 'goods_id')

  /** The page was out of sight, or the store has changed, since the list was loaded. */
  let outdated = false
  function catchUp(): void {
    if (!section.active) return
    if (outdated) void list.renew()
    else if (!list.page) void list.more()
    outdated = false
  }
  onShow(() => {
    outdated = list.page > 0
    catchUp()
  })
  watch(() => section.active, catchUp)
  watch(() => section.selected, selected => selected && catchUp())
  watch(() => store.globalStoreInfo?.store_id, () => {
    categoryId.value = -1
    outdated = true
    catchUp()
  })

  // A voice stops when its escort is no longer listed, or the shop hides the voices: the button to stop it is gone, too.
  const mayPlay = () => list.loading || (displayConfig.show_voice_preview && list.items.some(({ goods_id }) => goods_id === voice.state.key))
  watch(() => voice.state.key === undefined || mayPlay(), may => may || voice.stopAllAudio())

  return reactive({
    list, voice, categoryId, displayConfig,
    choose(index: number) {
      categoryId.value = index
      list.beginAnew()
    },
  })
}

export type EscortList = ReturnType<typeof useEscortList>
