/** Codes that cameras read. */
import { encode } from 'uqr'
import { box, path, placed, type Sheet } from './sheet'

/** `size` wide, without the white margin that it needs. */
export function codeOf(text: string, x: number, y: number, size: number): string {
  const { data, size: cells } = encode(text, { ecc: 'M', border: 0 })
  const dark = data.flatMap((row, y) => row.flatMap((isDark, x) => isDark ? `M${x} ${y}h1v1h-1z` : []))
  return placed(x, y, size / cells, 0, path(dark.join(''), '#000000'))
}

/** The picture's own name as a code: what "upload/code/88301277.png" says is 88301277. */
export const drawCode = ({ w, h }: Sheet, slug: string) => box(0, 0, w, h, 0, '#ffffff') + codeOf(slug, w / 2 - 80, h / 2 - 80, 160)
