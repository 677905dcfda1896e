/** Pictures above articles: a thing that the picture's name mentions, a person talking, or a quiet landscape. */
import { drawPerson } from './avatar'
import { drawThing, namesThing } from './goods/index'
import { box, disc, line, lit, path, placed, row, shaded, sheer, type Sheet } from './sheet'

const skies = [
  ['#ffe9c9', '#ffb59a', '#d9657c'],
  ['#d9f0ff', '#a9cdf7', '#6685cf'],
  ['#fff0d8', '#f7cf9c', '#c97a58'],
  ['#e3f5e9', '#a8dcc8', '#458f8c'],
  ['#f2e4ff', '#c9b0f2', '#7460bd'],
] as const
type Sky = typeof skies[number]

function landscape(sheet: Sheet, [light, middle, deep]: Sky): string {
  const { w, h, chance } = sheet
  const sunX = w * chance.between(0.22, 0.78)
  const hill = (top: number, opacity: number) => {
    const [a, b, c] = [0, 0, 0].map(() => h * (top + chance.between(-0.09, 0.09)))
    return path(`M0 ${a}C${w * 0.22} ${h * (top - 0.14)} ${w * 0.38} ${b} ${w * 0.56} ${b}S${w * 0.86} ${h * (top - 0.12)} ${w} ${c}V${h}H0Z`, sheer(deep, opacity))
  }
  const bird = (x: number, y: number) => line(`M${x - 5} ${y - 2}q3 -2 5 2q2 -4 5 -2`, sheer(deep, 0.8), 1.2)
  const pine = (x: number, foot: number, size: number) =>
    placed(x, foot, size, 0, path('M0 -44L11 -24H6L15 -8H2V0H-2V-8H-15L-6 -24H-11Z', shaded(deep, 0.3)))
  const grove = chance.between(0.05, 0.7) * w
  const cabin = grove + 48 < w / 2 ? grove + 70 : grove - 30
  return [
    path(`M0 0H${w}V${h}H0Z`, sheet.linear([light, middle])),
    disc(sunX, h * 0.38, 62, sheet.radial([sheer('#ffffff', 0.7), sheer('#ffffff', 0)])), disc(sunX, h * 0.38, 22, '#fffaf0'),
    bird(sunX + 38, h * 0.2), bird(sunX + 52, h * 0.26),
    hill(0.56, 0.35), hill(0.7, 0.55), hill(0.86, 1),
    placed(cabin, h * 0.9, 0.8, 0, box(-14, -16, 28, 22, 1, lit(middle, 0.4)), path('M-19 -15L0 -32L19 -15Z', shaded(deep, 0.35)), box(-4, -8, 8, 14, 1, '#ffd98a')),
    row(4, i => pine(grove + i * 13, h * 0.93 + (i % 2) * 5, 0.7 + (i % 3) * 0.22)),
  ].join('')
}

function feature(sheet: Sheet, [light, middle, deep]: Sky, subject: string): string {
  const { w, h } = sheet
  return [
    path(`M0 0H${w}V${h}H0Z`, sheet.linear([light, middle], 30)),
    path(`M${w * 0.56} 0H${w}V${h}H${w * 0.34}Z`, sheer(deep, 0.35)),
    disc(w / 2, h / 2, 78, sheer('#ffffff', 0.35)), disc(w * 0.12, h * 0.2, 16, sheer(deep, 0.3)), disc(w * 0.9, h * 0.82, 26, sheer('#ffffff', 0.2)),
    row(4, i => row(4, j => disc(w * 0.86 + i * 7 - 14, h * 0.16 + j * 7 - 10, 1.3, '#ffffff'))),
    subject,
  ].join('')
}

export function drawArticle(sheet: Sheet, slug: string): string {
  const { w, h, chance } = sheet
  const sky = chance.pick(skies)
  if (namesThing(slug)) return feature(sheet, sky, placed(w / 2, h / 2, 0.82, 0, drawThing(sheet, slug, [sky[2], '#ffd27a'])))
  return chance.happens(0.3)
    ? feature(sheet, sky, placed(w / 2, h - 78, 0.85, 0, drawPerson(sheet)))
    : landscape(sheet, sky)
}
