import { computed, reactive, toRefs, watch } from 'vue'
import { ask } from '@/common/ask'
import { asPage, rowsAs } from '@/common/askPage'
import { usePagedList } from '@/common/usePagedList'
import { onShow } from '@/shell/page'
import { store } from '@/store/state'
import type { RecommendRecord } from '@/types/inviting'

interface Friend extends RecommendRecord {
  /** Made by the client, since the shop sends no id for a friend. */
  key: string
}

/** The friends whom a member has invited, a few at a time. More load when the member asks for them. */
export function useFriends() {
  const list = usePagedList<Friend>(async asked => {
    const { data } = await ask('/memberrecommend/api/memberrecommend/lists', asked).then(asPage)
    return rowsAs(data, friend => ({ ...friend, key: `${friend.create_time} ${friend.source_member_nickname}` }))
  }, 'key', 5)

  watch(() => store.token !== '', isMember => isMember && void list.restart(), { immediate: true })
  // Friends may register while the member is away from the page.
  onShow(() => {
    if (store.token && list.page) void list.renew()
  })

  return reactive({ ...toRefs(list), hasMore: computed(() => list.page > 0 && !list.ended) })
}
