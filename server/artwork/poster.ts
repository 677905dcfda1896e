/** Posters that members send to their friends. */
import { codeOf } from './code'
import { box, disc, Sheet, within } from './sheet'

export interface Poster {
  /** The picture as a "data:" address, since a poster can't load anything. */
  picture: string
  /** The picture is a gift card, of which nothing may be cut off. */
  isCard?: boolean
  title: string
  /** A price such as "12.50", or a line of words. */
  line: { price: string } | { words: string }
  /** The address that the code leads to. */
  link: string
  /** The name of the shop. */
  shop: string
}

const signs: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;' }
const safe = (text: string) => text.replace(/[&<>]/g, sign => signs[sign]!)

// Names Chinese fonts, because the program that draws this may not know any for "sans-serif".
const fonts = 'Noto Sans CJK SC, PingFang SC, Microsoft YaHei, sans-serif'

const words = (x: number, y: number, size: number, colour: string, text: string, weight = 400) =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${colour}" font-weight="${weight}" font-family="${fonts}">${safe(text)}</text>`

export function drawPoster({ picture, isCard, title, line, link, shop }: Poster): string {
  const sheet = new Sheet(link, 750, 1125)
  const { w, h } = sheet
  const [first = '', second = ''] = linesOf(title, 10.5)
  const photo = (x: number, y: number, width: number, height: number) =>
    `<image x="${x}" y="${y}" width="${width}" height="${height}" preserveAspectRatio="xMidYMid slice" href="${picture}"/>`
  return sheet.finish(
    box(0, 0, w, h, 0, '#ffffff'),
    isCard
      ? box(0, 0, w, w, 0, sheet.linear(['#d6375c', '#f4708a', '#e23462']))
      + disc(100, 100, 118, sheet.radial(['#fff3d6b0', '#fff3d600']))
      + within(sheet.clip(box(13, 49.6, 174, 100.8, 6, '#ffffff')), photo(13, 49.6, 174, 100.8))
      : photo(0, 0, w, w),
    words(12, 224, 10, '#303133', first, 600), words(12, 238, 10, '#303133', second, 600),
    'price' in line
      ? words(12, 264, 10, '#f4391c', '¥', 700) + words(19, 264, 17, '#f4391c', line.price, 700)
      : linesOf(line.words, 14).map((part, place) => words(12, 256 + place * 11, 7.5, '#d23118', part)).join(''),
    words(12, 284, 7, '#606266', shop),
    codeOf(link, 128, 214, 60), words(133.5, 284, 7, '#606266', '长按或扫码查看'),
  )
}

/** Breaks a text into at most two lines of `room` Chinese characters. Letters and digits take about half the room. */
function linesOf(text: string, room: number): string[] {
  const lines = ['']
  let left = room
  for (const letter of text) {
    const width = letter < '\u2e80' ? 0.58 : 1
    if (left < width) {
      if (lines.length === 2) return [lines[0]!, `${lines[1]!.slice(0, -1)}…`]
      lines.push('')
      left = room
    }
    lines[lines.length - 1] += letter
    left -= width
  }
  return lines
}
