import type { Answer, Asked, Path } from '@/types/endpoints'
import { about, ask, onlyZero, tellWhy, type Reply } from './ask'

type PagedPath = { [P in Path]: NonNullable<Answer<P>> extends { list?: object[] } ? P : never }[Path]
type Row<P extends PagedPath> = NonNullable<NonNullable<Answer<P>>['list']>[number]

/**
 * Fetches one page of a list, for `usePagedList`. When the shop refuses, the member is told, and the result is undefined
 * instead of an empty page.
 */
export async function askPage<P extends PagedPath>(url: P, fields: Asked<P>): Promise<Row<P>[] | undefined> {
  const reply = await ask(url, ...about(url, fields)).then(onlyZero) as Reply<{ list?: Row<P>[] } | null>
  if (reply.outcome === 'accepted') return reply.data?.list ?? []
  tellWhy(reply)
}
