import { computed, reactive, toRefs, watch } from 'vue'
import { ask } from '@/common/ask'
import { usePagedList } from '@/common/usePagedList'
import { onShow } from '@/shell/page'
import { store } from '@/store/state'
import type { RecommendRecord } from '@/types/inviting'

interface Friend extends RecommendRecord {
  /** Made here, since the shop sends no number for a friend. */
  key: string
}

/** The friends whom a member has brought, a few at a time; the next ones come when he asks for them. */
export function useFriends() {
  let pages: number | undefined
  const list = usePagedList<Friend>(async (asked, isCurrent) => {
    const { data } = await ask('/memberrecommend/api/memberrecommend/lists', asked)
    if (data && isCurrent()) pages = data.page_count
    return data?.list.map(friend => ({ ...friend, key: `${friend.create_time} ${friend.source_member_nickname}` }))
  }, 'key', 5, () => pages)

  watch(() => store.token !== '', isMember => isMember && void list.restart(), { immediate: true })
  // Friends register while he is away.
  onShow(() => {
    if (store.token && list.page) void list.renew()
  })

  return reactive({ ...toRefs(list), hasMore: computed(() => list.page > 0 && !list.ended) })
}
