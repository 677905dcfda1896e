/** A member's records of one kind, such as their coupons, under tabs. */
import { reactive, shallowRef } from 'vue'
import { useLoginGate } from '../login/useLoginGate'
import type { Page } from '../askPage'
import type { Route } from '../page/pageTable'
import { usePagedList, type Fetch, type PagedSource, type PageRequest } from '../usePagedList'

export interface RecordTab<Tab> {
  value: Tab
  name: string
}

export interface OwnRecords<Item extends object, Tab> {
  tabs: readonly RecordTab<Tab>[]
  /** The value of the chosen tab. */
  tab: Tab
  list: PagedSource<Item>
  /** The page to open after a guest's login; by default the page itself. */
  back?: Route
  choose(tab: Tab): void
}

/** The arguments that `usePagedList` passes to `fetch`, besides the page that it wants. */
type Known<Told extends unknown[]> = Told extends [unknown, ...infer Rest] ? Rest : never

/** Begins with the first tab, or with `first`. The list renews each time the page is shown; its rows stay meanwhile. */
export function useOwnRecords<Item extends object, Tab extends string | number>(
  tabs: readonly RecordTab<Tab>[],
  fetch: (asked: PageRequest, tab: Tab, ...known: Known<Parameters<Fetch<Item>>>) => Promise<Page<Item> | undefined>,
  key: keyof Item & string,
  first: Tab = tabs[0]!.value, page_size?: number, back?: Route,
): OwnRecords<Item, Tab> {
  const tab = shallowRef(first)
  const list = usePagedList<Item>((asked, ...known) => fetch(asked, tab.value, ...known), key, page_size)
  useLoginGate(() => void list.renew(), { route: back && (() => back) })

  return reactive({
    tabs, tab, list, back,
    choose(chosen: Tab) {
      tab.value = chosen
      list.beginAnew()
    },
  }) as OwnRecords<Item, Tab>
}
