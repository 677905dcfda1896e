/** The list of an escort's skills, and the changes that the escort can make to each. */
import { reactive, toRefs } from 'vue'
import { ask, onlyZero } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { usePagedList } from '@/common/usePagedList'
import type { EscortSkill } from '@/types/skill'
import { fetchSkills, findSkill } from './skills'

export type Change = 'shelf' | 'delete'

/** `gone` is called with each skill that was deleted. */
export function useMySkills(gone: (skill: EscortSkill) => void) {
  let silent = false
  const list = usePagedList<EscortSkill>(page => fetchSkills(page).catch(failure => {
    if (!silent) showToast({ title: failure.message, duration: 2000 })
    throw failure
  }), 'goods_id')

  /** Renews the list after a successful change. A failure shows no message here, so that the message of success stays. */
  async function refresh(): Promise<void> {
    silent = true
    await list.renew()
    silent = false
  }

  const { busy, once } = useBusy()

  const change = (skill: EscortSkill, kind: Change) => once(async () => {
    const { goods_id } = skill
    const status = skill.status === 'online' ? 'offline' : 'online'
    const reply = await (kind === 'delete'
      ? ask('/api/goods/deleteGoods', { goods_ids: goods_id }, 'quiet')
      : ask('/api/goods/goodsState', { goods_ids: goods_id, goods_state: status }, 'quiet')).then(onlyZero)
    const message = reply.outcome === 'lost' ? '' : reply.message

    const isDone = reply.outcome === 'lost'
      ? await findSkill(other => other.goods_id === goods_id)
          .then(now => kind === 'delete' ? !now : now?.status === status, () => false)
      : reply.outcome === 'accepted'
    if (!isDone) return showToast({ title: reply.outcome === 'lost' ? '网络异常，操作失败' : message || '操作失败' })
    showToast({ title: message || '操作成功！', icon: 'success', duration: 2000 })
    if (kind === 'delete') {
      list.items = list.items.filter(other => other.goods_id !== goods_id)
      gone(skill)
    } else {
      // The list may have been renewed meanwhile, so `skill` may no longer be in it.
      for (const other of list.items) if (other.goods_id === goods_id) other.status = status
    }
    void refresh()
  })

  /** Loads the skill as it is now, to be edited. The escort may have changed it on another phone since the list was loaded. */
  const present = ({ goods_id }: EscortSkill) => once(async () => {
    try {
      const skill = await findSkill(other => other.goods_id === goods_id)
      if (skill) return skill
      showToast({ title: '技能不存在或已删除' })
      void refresh()
    } catch {
      showToast({ title: '网络异常，操作失败' })
    }
  })

  return reactive({ ...toRefs(list), busy, change, present, refresh })
}

export type MySkills = ReturnType<typeof useMySkills>
