import { disc, line, path, sheer, type Sheet } from './sheet.ts'

const skies = [
  ['#ffe9c9', '#ffb59a', '#e8788a'],
  ['#d9f0ff', '#a9cdf7', '#7f9fe0'],
  ['#fff0d8', '#f7cf9c', '#d98f6b'],
  ['#e3f5e9', '#a8dcc8', '#5fa9a4'],
  ['#f2e4ff', '#c9b0f2', '#8673cf'],
] as const

/** Hills in the evening: calm enough to stand beside any text. */
export function drawArticle(sheet: Sheet): string {
  const { w, h, chance } = sheet
  const [light, middle, deep] = chance.pick(skies)
  const sunX = w * chance.between(0.25, 0.75)
  const hill = (top: number, swing: number, opacity: number) => {
    const a = h * (top - swing * chance.between(0.4, 1))
    const b = h * (top + swing * chance.between(0.2, 1))
    return path(
      `M0 ${h * top}C${w * 0.25} ${a} ${w * 0.4} ${a} ${w * 0.55} ${h * top}S${w * 0.85} ${b} ${w} ${a}V${h}H0Z`,
      sheer(deep, opacity),
    )
  }
  const bird = (x: number, y: number) => line(`M${x - 5} ${y - 2}q3 -2 5 2q2 -4 5 -2`, sheer(deep, 0.8), 1.2)
  return [
    path(`M0 0H${w}V${h}H0Z`, sheet.linear([light, middle])),
    disc(sunX, h * 0.42, 62, sheet.radial([sheer('#ffffff', 0.7), sheer('#ffffff', 0)])),
    disc(sunX, h * 0.42, 24, '#fffaf0'),
    bird(sunX + 38, h * 0.25),
    bird(sunX + 52, h * 0.3),
    hill(0.58, 0.12, 0.35),
    hill(0.7, 0.1, 0.55),
    hill(0.84, 0.08, 1),
  ].join('')
}
