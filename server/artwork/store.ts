/** Shop fronts on a friendly street. */
import { drawThing } from './goods/index'
import { box, disc, line, lit, oval, path, placed, row, shaded, sheer, type Sheet } from './sheet'

const fronts = [
  { sky: ['#cfe8fb', '#fdf1dc'], wall: '#f6dcc0', paint: '#d8574d', stripe: '#fff6ea' },
  { sky: ['#ffe1c4', '#fff4e0'], wall: '#dfe9e4', paint: '#3d8a7a', stripe: '#fdf6e6' },
  { sky: ['#d9dcfa', '#fde6ea'], wall: '#f3e4ee', paint: '#6a5fb8', stripe: '#fff1d8' },
  { sky: ['#c8ecec', '#f8f5df'], wall: '#fbeccb', paint: '#e88a3c', stripe: '#fffaf0' },
] as const

export function drawStore(sheet: Sheet, slug: string): string {
  const { w, h, chance } = sheet
  const { sky, wall, paint, stripe } = chance.pick(fronts)
  const street = h - 26
  const tree = (x: number, size: number) => box(x - 2.5, street - 40 * size, 5, 40 * size, 2, '#8a6248')
    + disc(x, street - 58 * size, 24 * size, sheet.ball('#7fb98a')) + disc(x + 12 * size, street - 44 * size, 15 * size, sheet.ball('#6aa87c'))
  const pot = (x: number) => disc(x, 64, 9, sheet.ball('#5da37c')) + disc(x - 5, 58, 6, '#78b98c') + path(`M${x - 8} 68h16l-3 14h-10Z`, sheet.body(paint))
  const scale = Math.min(w / 190, h / 195)
  return [
    path(`M0 0H${w}V${h}H0Z`, sheet.linear(sky)),
    row(w / 46 + 1, i => box(i * 46 - 12, street - chance.between(70, 130), 42, 140, 3, sheer(shaded(wall, 0.2), 0.28))),
    tree(12, 1), tree(w - 14, 1.15),
    path(`M0 ${street}H${w}V${h}H0Z`, sheet.linear(['#d9d2d6', '#bdb5c0'])),
    placed(w / 2, street - 82 * scale, scale, 0,
      oval(0, 83, 88, 5, sheer('#1d1440', 0.25)),
      box(-74, -76, 148, 158, 5, sheet.linear([lit(wall, 0.35), wall, shaded(wall, 0.1)], 60)), box(-79, -82, 158, 11, 4, sheet.body(paint)),
      box(-50, -64, 100, 24, 12, sheet.body(shaded(paint, 0.25))), disc(0, -52, 8, '#ffd67a'), line('M-34 -52H-16M16 -52H34', stripe, 4),
      box(-64, -8, 76, 68, 4, shaded(paint, 0.35)), box(-60, -4, 68, 60, 2, sheet.linear(['#fff3cf', '#ffd9a0'])),
      placed(-42, 32, 0.29, 0, drawThing(sheet, slug, [paint, '#ffd67a'])), placed(-10, 32, 0.29, 0, drawThing(sheet, '', ['#4d7fb8', '#ffd67a'])),
      path('M-60 -4H-36L-58 56H-60Z', sheer('#ffffff', 0.35)), box(-66, 56, 80, 7, 2, stripe),
      box(24, -8, 40, 90, 3, sheet.body(paint)), box(29, -2, 30, 52, 2, sheet.linear(['#fff1c8', '#f4c88c'])), disc(31, 60, 2.6, '#ffd67a'),
      row(9, i => path(`M${-81 + i * 18} -34H${-63 + i * 18}L${-63 + i * 18 + (i - 3.5) * 0.8} -8a9.4 9 0 0 1 -18.8 0Z`, sheet.linear(i % 2 ? [stripe, shaded(stripe, 0.1)] : [lit(paint, 0.15), shaded(paint, 0.1)]))),
      pot(-76), pot(75),
    ),
  ].join('')
}
