/** The closed boxes of an activity, page by page. The chosen box stays chosen when another page is shown. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { ask, tellWhy } from '@/common/ask'
import { asPage } from '@/common/askPage'
import { NO_ANSWER, showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { useStage } from '@/common/useStage'
import type { BlindboxGoods } from '@/types/blindbox'

export const isFree = ({ status }: BlindboxGoods) => status === 0

export function useCabinet(activity: () => number) {
  const pages = shallowRef<BlindboxGoods[][]>([])
  /** The number of pages; undefined until the shop has told it. */
  const count = ref<number>()
  const shown = ref(0)
  const chosen = shallowRef<BlindboxGoods>()
  /** True while the chosen box is ordered and nobody knows yet whether the member has got it. */
  const held = ref(false)
  /** The reason why there are no boxes to show. */
  const fault = ref('')

  async function fetchPage(page: number): Promise<BlindboxGoods[] | undefined> {
    const reply = await ask('/blindbox/api/goods/boxPage', { blindbox_id: activity(), page }).then(asPage)
    if (reply.data) {
      count.value = reply.data.page_count ?? 0
      fault.value = ''
      return reply.data.list
    }
    if (pages.value.length) tellWhy(reply)
    else fault.value = (reply.outcome !== 'lost' && reply.message) || NO_ANSWER
  }

  const hasMore = () => count.value === undefined || pages.value.length < count.value

  const { busy, once } = useBusy()
  /** Loads a further page, if there is one, and shows it unless the member has chosen a box meanwhile. */
  const next = () => once(async () => {
    if (!hasMore()) return
    const before = chosen.value
    const boxes = await fetchPage(pages.value.length + 1)
    if (!boxes) return
    pages.value = [...pages.value, boxes]
    if (chosen.value === before) shown.value = pages.value.length - 1
  })

  const stage = useStage()
  /** Renews the shown page, since others may have bought some of its boxes. */
  const renew = () => stage.begin(async still => {
    if (!pages.value.length) return void await next()
    const place = shown.value
    const boxes = await still(fetchPage(place + 1))
    if (!boxes) return
    pages.value = pages.value.map((page, index) => index === place ? boxes : page)
    if (boxes.some(box => box.id === chosen.value?.id && !isFree(box))) clear()
  })

  function clear(): void {
    if (!held.value) chosen.value = undefined
  }

  function turn(): void {
    if (busy.value) return
    clear()
    if (hasMore()) void next()
    else if (count.value! <= 0) showToast({ title: '盲盒已售空，等待商家补货' })
    else if (count.value === 1) showToast({ title: '没有更多盒子可换了哦~' })
    else shown.value = (shown.value + 1) % pages.value.length
  }

  function choose(box: BlindboxGoods): void {
    if (held.value) showToast({ title: '上一个盲盒还没有结果，请先点“拆盲盒”' })
    else if (box.id === chosen.value?.id) clear()
    else if (isFree(box)) chosen.value = box
    else showToast({ title: '该盲盒已出售' })
  }

  return reactive({
    shown, chosen, held, fault, busy, next, renew, turn, choose, clear,
    boxes: computed(() => pages.value[shown.value]),
  })
}

export type Cabinet = ReturnType<typeof useCabinet>
