/** Pages of a graphic navigation whose entries slide. */

/** The height of a row without its picture, in units of the layout. */
const rowHeights = { graphic: 49, img: 22, text: 43 } as const

type NavMode = keyof typeof rowHeights

export function navPageHeight(mode: NavMode, imageSize: number | string, rows: number): number {
  return 2 * rows * ((rowHeights[mode] ?? 0) + (mode === 'graphic' || mode === 'img' ? Number(imageSize) : 0))
}

/** The entries page by page. */
export function navPages<Entry>(entries: readonly Entry[], pageSize: number): Entry[][] {
  const size = Math.max(1, Math.floor(pageSize) || 1)
  return Array.from({ length: Math.ceil(entries.length / size) }, (_, page) => entries.slice(page * size, (page + 1) * size))
}
