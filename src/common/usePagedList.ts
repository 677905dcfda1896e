/** Lists that arrive page by page. */
import { computed, reactive, shallowRef } from 'vue'
import { loginNumber, store } from '@/store/state'

export interface PageRequest {
  /** From 1. */
  page: number
  page_size: number
}

export const PAGE_SIZE = 10

/** What a list asks of an owner who loads its pages himself: page `num`, and then one of the two ends. */
export interface ListPaging {
  /** From 1, with which the list starts again. */
  num: number
  size: number
  /** The page came with so many items. False when the list has started again since, and has no use for them. */
  endSuccess(count: number): boolean
  endErr(): void
  /** Starts again from page 1; false keeps quiet about it. */
  resetUpScroll(withIndicator?: boolean): void
}

/**
 * Walks through the pages of a list, one request at a time. `load` fetches a page and promises how many items
 * it held; it asks `isCurrent` before it writes, since a restarted list has no use for a page of the former one.
 */
export function usePaging(load: (page: PageRequest, isCurrent: () => boolean) => Promise<number>, page_size = PAGE_SIZE) {
  const state = reactive({ page: 0, loading: false, failed: false, ended: false })
  let turn = 0

  async function more(): Promise<void> {
    if (state.loading || state.ended) return
    const mine = turn
    const login = loginNumber()
    // What one member asked for is not for the next one. After a mere logout it still counts: the reply may tell of it.
    const isCurrent = () => mine === turn && (login === loginNumber() || !store.token)
    const page = state.page + 1
    state.loading = true
    state.failed = false
    try {
      const count = await load({ page, page_size }, isCurrent)
      if (!isCurrent()) return
      state.page = page
      state.ended = count < page_size
    } catch {
      if (isCurrent()) state.failed = true
    } finally {
      if (isCurrent()) state.loading = false
      else if (mine === turn) await restart()
    }
  }

  /** Begins again with page 1; what was asked for before no longer counts. */
  function restart(): Promise<void> {
    turn++
    Object.assign(state, { page: 0, loading: false, failed: false, ended: false })
    return more()
  }

  return { state, more, restart }
}

/**
 * The items of such a list. `fetch` promises one page of them; when it fails, the list keeps what it has
 * and the same page can be asked for again with `more`. To build on it, spread `toRefs(list)`, not the list itself.
 */
export function usePagedList<Item>(fetch: (page: PageRequest) => Promise<Item[]>, page_size = PAGE_SIZE) {
  const items = shallowRef<Item[]>([])
  let login = loginNumber()
  const paging = usePaging(async (page, isCurrent) => {
    if (page.page === 1) {
      if (login !== loginNumber()) items.value = []
      login = loginNumber()
    }
    const arrived = await fetch(page)
    // Reactive throughout: pages also change single items.
    if (isCurrent()) items.value = reactive(page.page === 1 ? arrived : [...items.value, ...arrived]) as Item[]
    return arrived.length
  }, page_size)

  return reactive({
    items,
    /** How many pages have come; 0 while the list begins anew. */
    page: computed(() => paging.state.page),
    loading: computed(() => paging.state.loading),
    failed: computed(() => paging.state.failed),
    /** No further page exists. */
    ended: computed(() => paging.state.ended),
    empty: computed(() => paging.state.ended && !items.value.length),
    more: paging.more,
    restart: paging.restart,
  })
}

export type PagedSource<Item> = Pick<ReturnType<typeof usePagedList<Item>>, 'items' | 'page' | 'loading' | 'failed' | 'ended' | 'more' | 'restart'>
