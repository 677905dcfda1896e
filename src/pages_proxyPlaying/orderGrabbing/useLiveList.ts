import { reactive, ref, shallowRef } from 'vue'
import { usePagedList, type PageRequest } from '@/common/usePagedList'

/** A paged list that loads anew behind its present items, so that nobody loses his place in it. */
export function useLiveList<Item>(fetch: (page: PageRequest) => Promise<Item[]>) {
  const shown = shallowRef(usePagedList(fetch))
  const renewing = ref(false)
  let outdated = false

  /** Any number of calls while it is under way mean one more round. */
  async function renew(): Promise<void> {
    outdated = true
    if (renewing.value) return
    renewing.value = true
    while (outdated) {
      outdated = false
      const fresh = usePagedList(fetch)
      do await fresh.more()
      while (!fresh.failed && !fresh.ended && fresh.page < shown.value.page)
      if (!fresh.failed || !shown.value.page) shown.value = fresh
    }
    renewing.value = false
  }

  return reactive({ shown, renewing, renew })
}
