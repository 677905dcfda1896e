import { onShow } from '@/shell/page'
import { usePagedList } from './usePagedList'

/** A list that comes again each time its page is shown, behind what is there. The first time it waits until it is drawn. */
export function useLiveList<Item extends object>(...[fetch, key, size]: Parameters<typeof usePagedList<Item>>) {
  const list = usePagedList<Item>(fetch, key, size)
  onShow(() => {
    if (list.page || list.failed) void list.renew()
  })
  return list
}
