/** Codes that cameras read. */
import JsBarcode from 'jsbarcode'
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

/** The same as a bar code with its digits below. */
export function drawBarcode({ w, h }: Sheet, slug: string): string {
  const drawing: { encodings?: { data: string }[] } = {}
  JsBarcode(drawing, slug, { format: 'CODE128' })
  const bars = drawing.encodings!.map(({ data }) => data).join('')
  const width = (w - 40) / bars.length
  const height = (h - 56) / width
  const dark = [...bars].flatMap((bar, x) => bar === '1' ? `M${x} 0h1v${height}h-1z` : [])
  const label = `<text x="${w / 2}" y="${h - 12}" text-anchor="middle" font-family="monospace" font-size="18" letter-spacing="4">${slug}</text>`
  return box(0, 0, w, h, 0, '#ffffff') + placed(20, 14, width, 0, path(dark.join(''), '#000000')) + label
}
