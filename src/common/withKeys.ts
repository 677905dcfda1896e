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
  const rows = page.list
  const keyed = addKeys(rows)
  const there = new Set(known().map(({ key }) => key))
  if (!keyed.some(({ key }) => there.has(key))) return { ...page, list: keyed }
  const before = (await fetch({ ...asked, page: asked.page - 1 }, isCurrent))?.list
  if (!before) return
  // Some shops answer every further page with their last one.
  const isSame = JSON.stringify(before) === JSON.stringify(rows)
  return { ...page, list: isSame ? keyed : addKeys([...before, ...rows]).slice(before.length) }
}

/** Gives each row a key: its whole content, and how many rows like it there are so far. */
export function addKeys<Row extends object>(rows: Row[]): Keyed<Row>[] {
  const counts = new Map<string, number>()
  return rows.map(row => {
    const look = JSON.stringify(row)
    const nth = (counts.get(look) ?? 0) + 1
    counts.set(look, nth)
    return { ...row, key: `${nth} ${look}` }
  })
}
