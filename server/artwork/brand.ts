/** The marks of invented brands, each with its name below it, and the shop's own. */
import { drawBrandName, drawShopName } from './slogans'
import { box, disc, line, lit, mirrored, oval, path, placed, row, sheer, type Sheet } from './sheet'

const white = '#ffffff'

/** Draws between -54 and 54. */
type Mark = (sheet: Sheet) => string

const star = (x: number, y: number, size: number, colour: string) =>
  placed(x, y, size, 0, path('M0 -20Q3 -3 20 0Q3 3 0 20Q-3 3 -20 0Q-3 -3 0 -20Z', colour))
const ear: Mark = sheet => disc(-30, -28, 17, sheet.body('#5f73b8')) + disc(-30, -28, 9, '#f3b6c4')

const marks: Readonly<Record<string, Mark>> = {
  yehang: sheet => path('M10 -52A52 52 0 1 0 52 12A44 44 0 0 1 10 -52Z', sheet.body('#3b4a97')) + star(34, -28, 1, '#f7b84e') + star(12, 2, 0.5, '#f7b84e'),
  yunjie: sheet => row(3, i => box(-52 + i * 24, 24 - i * 32, 104 - i * 24, 25, 12.5, sheet.body(['#4d9be8', '#6f8bea', '#8a74e8'][i]!))),
  jiyu: sheet => path('M-40 34C-52 -20 -10 -54 52 -52C50 -14 26 30 -22 32Z', sheet.body('#e8574f')) + line('M-50 50L26 -28', white, 6) + line('M-50 50L-36 36', '#e8574f', 6),
  shanchuan: sheet => path('M-54 26L-16 -44L6 -4L20 -24L54 26Z', sheet.body('#3f9c74')) + disc(36, -40, 10, '#f7b84e')
    + line('M-50 44Q-34 34 -17 44T17 44T50 44', '#4d9be8', 8),
  koudai: sheet => disc(0, 0, 37, sheet.ball('#8a74e8')) + placed(0, 0, 1, -18, line('M-33 -14C-78 6 -54 22 0 15S78 -8 33 -14', '#f7a531', 8)) + star(-42, -38, 0.5, '#f7a531'),
  wananxiong: sheet => ear(sheet) + mirrored(ear(sheet)) + oval(0, 6, 46, 40, sheet.body('#5f73b8')) + oval(0, 20, 19, 14, lit('#5f73b8', 0.75))
    + disc(0, 14, 5, '#2f3142') + line('M-28 0Q-21 7 -14 0M14 0Q21 7 28 0', '#2f3142', 4),
  youban: sheet => disc(-19, 0, 35, sheet.body('#f7924a')) + disc(19, 0, 35, sheer('#ef5f74', 0.88)) + disc(-19, -8, 5, white) + disc(19, -8, 5, white)
    + line('M-21 9Q0 27 21 9', white, 6),
  jianguo: sheet => path('M-33 -10H33C34 24 12 38 0 52C-12 38 -34 24 -33 -10Z', sheet.body('#d08a4a')) + line('M0 -40Q2 -50 10 -52', '#7d5236', 7)
    + path('M-42 -6C-46 -52 46 -52 42 -6Q0 -18 -42 -6Z', sheet.body('#7d5236')),
  suyun: sheet => path('M-54 -30H4L-6 -10H-40ZM-34 8H14L4 28H-24Z', sheer('#2fb0b8', 0.6)) + path('M12 -44L54 0L12 44H-14L24 0L-14 -44Z', sheet.body('#2fb0b8')),
}

/** The shop's own mark: two people at one table. */
const ownMark: Mark = sheet => box(-54, -54, 108, 108, 29, sheet.linear(['#f4795f', '#c9364a'], 45))
  + line('M-29 -15Q0 -32 29 -15M0 -22V29', sheet.linear(['#ffe9b0', '#f7b84e']), 15) + disc(-22, 10, 7.6, '#fff4dc') + disc(22, 10, 7.6, '#fff4dc')

export function drawBrand(sheet: Sheet, slug: string): string {
  const { w, h, chance } = sheet
  const name = slug.replace(/-\d+x\d+$/, '')
  if (name === 'tawen' && w > h) return placed(66, h / 2, 1.16, 0, ownMark(sheet)) + drawShopName(150, h)
  if (name === 'tawen') return placed(w / 2, h / 2, h / 108, 0, ownMark(sheet))
  const mark = (marks[name] ?? chance.pick(Object.values(marks)))(sheet)
  const words = drawBrandName(name, w, h)
  return placed(w / 2, words ? h * 0.38 : h / 2, words ? 1.15 : 1.6, 0, mark) + words
}
