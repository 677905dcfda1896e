/** Gives rows that have no number of their own a `key`, for `usePagedList`. */
import type { Page } from './askPage'
import type { Fetch, PageRequest } from './usePagedList'

type Keyed<Row> = Row & { key: string }

/**
 * Different rows can look alike. When a page brings a row that looks like one in the list, the page before it is fetched again:
 * it tells whether this is another row, or the same one, pushed here by something new.
 */
export const withKeys = <Row extends object>(
  fetch: (page: PageRequest, isCurrent: () => boolean) => Promise<Page<Row> | undefined>,
): Fetch<Keyed<Row>> => async (asked, isCurrent, known) => {
  const page = await fetch(asked, isCurrent)
  if (!page) return
  const keyed = addKeys(page.list)
  const keys = known().map(({ key }) => key)
  if (!keyed.some(({ key }) => keys.includes(key))) return { ...page, list: keyed }
  const before = (await fetch({ ...asked, page: asked.page - 1 }, isCurrent))?.list.map(lookOf)
  if (!before) return
  // Some shops answer every further page with their last one.
  const isLastAgain = asked.page > (page.page_count ?? 0) && before.join() === page.list.map(lookOf).join()
  if (isLastAgain) return { ...page, list: keyed }
  // New rows at the top push the others down, so the page before may end anywhere in the list.
  const listed = keys.map(key => key.slice(key.indexOf(' ') + 1))
  const last = listed.findLastIndex((_, at) => before.every((look, place) => look === listed[at + 1 - before.length + place]))
  return { ...page, list: addKeys(page.list, last < 0 ? before : listed.slice(0, last + 1)) }
}

const lookOf = (row: object) => JSON.stringify(row)

/** Gives each row a key: its whole content, and how many rows like it there are so far, with those `above`. */
export function addKeys<Row extends object>(rows: Row[], above: string[] = []): Keyed<Row>[] {
  const counts = new Map<string, number>()
  const count = (look: string) => counts.set(look, (counts.get(look) ?? 0) + 1).get(look)
  above.forEach(count)
  return rows.map(row => ({ ...row, key: `${count(lookOf(row))} ${lookOf(row)}` }))
}
