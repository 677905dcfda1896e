/** Codes that cameras read. */
import JsBarcode from 'jsbarcode'
import { encode } from 'uqr'
import { box, path, placed, type Sheet } from './sheet'

function cellsOf(text: string, border = 0) {
  const { data, size } = encode(text, { ecc: 'M', border })
  return { size, dark: data.flatMap((row, y) => row.flatMap((isDark, x) => isDark ? `M${x} ${y}h1v1h-1z` : [])).join('') }
}

/** `size` wide, without the white margin that it needs. */
export function codeOf(text: string, x: number, y: number, size: number): string {
  const cells = cellsOf(text)
  return placed(x, y, size / cells.size, 0, path(cells.dark, '#000000'))
}

/** The picture's own name as a code: "upload/code/88301277.png" reads 88301277. */
export const drawCode = ({ w, h }: Sheet, slug: string) => box(0, 0, w, h, 0, '#ffffff') + codeOf(slug, w / 2 - 80, h / 2 - 80, 160)

/** The bars from left to right; 1 is dark. */
function barsOf(text: string): string {
  const drawing: { encodings?: { data: string }[] } = {}
  JsBarcode(drawing, text, { format: 'CODE128' })
  return drawing.encodings!.map(({ data }) => data).join('')
}

const darkOf = (bars: string, height: number) => [...bars].flatMap((bar, x) => bar === '1' ? `M${x} 0h1v${height}h-1z` : []).join('')

/** The same as a bar code with its digits below. */
export function drawBarcode({ w, h }: Sheet, slug: string): string {
  const bars = barsOf(slug)
  const width = (w - 40) / bars.length
  const label = `<text x="${w / 2}" y="${h - 12}" text-anchor="middle" font-family="monospace" font-size="18" letter-spacing="4">${slug}</text>`
  return box(0, 0, w, h, 0, '#ffffff') + placed(20, 14, width, 0, path(darkOf(bars, (h - 56) / width), '#000000')) + label
}

/**
 * Codes to pay with. The pictures themselves are returned, because no picture's address may contain such a code.
 * They have the white margin that scanners need, and no digits.
 */
export function secretCodes(text: string) {
  const margin = '0'.repeat(10)
  const bars = margin + barsOf(text) + margin
  const { size, dark } = cellsOf(text, 4)
  return { barcode: inline(bars.length, 40, darkOf(bars, 40)), qrcode: inline(size, size, dark) }
}

function inline(width: number, height: number, dark: string): string {
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width * 4}" height="${height * 4}" shape-rendering="crispEdges">`
    + `<path fill="#fff" d="M0 0h${width}v${height}H0z"/><path d="${dark}"/></svg>`
  return `data:image/svg+xml;base64,${Buffer.from(picture).toString('base64')}`
}
