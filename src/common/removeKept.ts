import { showModal } from '@/shell/overlays'
import { sendRequest, UNREADABLE } from './request'
import { showToast } from './toast'

/** Deletes one of the records that a member keeps, if he agrees. Where no answer comes, his list tells what has become of it. */
export async function removeKept(
  url: '/api/memberaddress/delete' | '/api/memberbankaccount/delete', id: number, name: string, list: { renew: () => Promise<void> },
): Promise<void> {
  if (!(await showModal({ title: '操作提示', content: `确定要删除该${name}吗？` })).confirm) return
  const reply = await sendRequest({ url, data: { id }, async: false }).catch(() => undefined)
  if (reply) showToast({ title: reply.code === 0 ? '删除成功' : reply.code === UNREADABLE ? reply.message : '删除失败' })
  await list.renew()
}
