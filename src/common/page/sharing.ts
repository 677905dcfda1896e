/** Shares of pages, and the member whose share brought a visitor here. */
import { removeStorage } from '@/shell/phone/storage'
import type { ShareCard } from '@/types/site'
import { getCurrentRoute } from './navigation'
import { sendRequest } from '../request'

interface ShareSettings {
  appMessage?: ShareCard
  timeLine?: { title: string, query: string, imageUrl: string }
}

/** The share settings that the shop gives for a page, by default the present one. */
export async function getMpShare(route?: string): Promise<ShareSettings> {
  const path = route ?? getCurrentRoute().path
  if (!route && path === '/pages/member/index') return {}
  const { code, data } = await sendRequest({ url: '/weapp/api/weapp/share', data: { path }, async: false })
  if (code < 0 || !data?.data) throw data
  const { title, path: shared, imageUrl } = data.data
  return { appMessage: { title, path: shared, imageUrl }, timeLine: { title, query: shared, imageUrl } }
}

/** Binds the inviter to the member who is logged in. */
export function onSourceMember(memberId: number | string): void {
  sendRequest({
    url: '/api/Member/alterShareRelation',
    data: { share_member: memberId },
    success: ({ code }) => {
      if (code >= 0) removeStorage('source_member')
    },
  })
}
