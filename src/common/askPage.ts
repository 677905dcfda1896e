import type { Answer, Asked, Path } from '@/types/endpoints'
import type { ApiResponse } from '@/types/api'
import { endedLogin, sendRequest } from './request'
import { showToast } from './toast'

type PagedPath = { [P in Path]: NonNullable<Answer<P>> extends { list: object[] } ? P : never }[Path]
type Row<P extends PagedPath> = NonNullable<Answer<P>>['list'][number]

/** One page of what the shop lists, for `usePagedList`. A refusal is told, and is no empty page. */
export async function askPage<P extends PagedPath>(url: P, data: Asked<P>): Promise<Row<P>[] | undefined> {
  const reply = await sendRequest<P>({ url, data, async: false })
  const { code, data: page, message } = reply as ApiResponse<{ list: Row<P>[] } | null>
  if (code === 0 && page) return page.list
  if (!endedLogin(reply)) showToast({ title: message })
}
