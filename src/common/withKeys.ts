/** Tells apart what has no number of its own, for `usePagedList`. */
import type { Fetch, PageRequest } from './usePagedList'

type Keyed<Row> = Row & { key: string }

/**
 * Two rows can be alike. Where a page brings what stands there already, the page before it tells whether that is another
 * one, or the same, which something new has pushed here.
 */
export const withKeys = <Row extends object>(fetch: (page: PageRequest, isCurrent: () => boolean) => Promise<Row[] | undefined>): Fetch<Keyed<Row>> =>
  async (asked, isCurrent, known) => {
    const rows = await fetch(asked, isCurrent)
    if (!rows) return
    const keyed = told(rows)
    const there = new Set(known().map(({ key }) => key))
    if (!keyed.some(({ key }) => there.has(key))) return keyed
    const before = await fetch({ ...asked, page: asked.page - 1 }, isCurrent)
    if (!before) return
    // A shop may repeat its last page for ever.
    return JSON.stringify(before) === JSON.stringify(rows) ? keyed : told([...before, ...rows]).slice(before.length)
  }

/** What a row tells, and how many like it came before. */
function told<Row extends object>(rows: Row[]): Keyed<Row>[] {
  const counts = new Map<string, number>()
  return rows.map(row => {
    const look = JSON.stringify(row)
    const nth = (counts.get(look) ?? 0) + 1
    counts.set(look, nth)
    return { ...row, key: `${nth} ${look}` }
  })
}
