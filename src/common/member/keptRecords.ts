/** What a member writes down for later, such as his addresses and accounts. */
import { showModal } from '@/shell/screen/overlays'
import { ask, tellWhy, type Reply } from '../ask'
import { showToast } from '../toast'

/** Adds one once: where the shop's answer got lost, the next try first looks whether it is there. */
export function useAddition<Fields extends object>(
  add: (record: Fields) => Promise<Reply>, find: () => Promise<Reply<{ list: Partial<Fields>[] }>>,
) {
  let unheard = false

  /** It is the same one if it agrees in what `telling` names. */
  return async function addOnce(record: Fields, telling: (keyof Fields)[]): Promise<Reply> {
    if (unheard) {
      const known = await find()
      if (!known.data) return known
      if (known.data.list.some(one => telling.every(field => one[field] === record[field]))) return { ...known, message: '添加成功' }
    }
    unheard = true
    const reply = await add(record)
    unheard = reply.outcome === 'lost'
    return reply
  }
}

/** Deletes one of them, if he agrees. Where no answer comes, his list tells what has become of it. */
export async function removeKept(
  url: '/api/memberaddress/delete' | '/api/memberbankaccount/delete', id: number, name: string, list: { renew: () => Promise<void> },
): Promise<void> {
  if (!(await showModal({ title: '操作提示', content: `确定要删除该${name}吗？` })).confirm) return
  const reply = await ask(url, { id })
  if (reply.outcome === 'accepted' && reply.code === 0) showToast({ title: '删除成功' })
  else if (reply.outcome !== 'refused' || reply.told) tellWhy(reply)
  else showToast({ title: '删除失败' })
  await list.renew()
}
