/** The places where portraits are taken. */
import { box, disc, line, mirrored, oval, path, placed, row, sheer, type Sheet } from '../sheet'

type Scene = (sheet: Sheet) => string

const wall = ({ w, h }: Sheet, paint: string) => path(`M0 0H${w}V${h}H0Z`, paint)
/**
 * `r` is in sheet units, not a share of the width. The default strength fades from 0.7 through
 * 0.28 to 0.
 */
const glow = (sheet: Sheet, x: number, y: number, r: number, colour: string, strength = 0.7) =>
  disc(x, y, r, sheet.radial([sheer(colour, strength), sheer(colour, strength * 0.4), sheer(colour, 0)]))
/** Lights that are out of focus. */
const lights = (sheet: Sheet, colours: readonly string[], count: number, top: number, foot: number) => row(count, () => {
  const { chance, w, h } = sheet
  // Five draws per light, in argument order: x, y, radius, colour, opacity. Reordering them
  // changes existing pictures. `top` and `foot` are shares of the height: 0.42 to 0.95 is y 84 to
  // 190 on a sheet 200 high.
  return disc(chance.between(0, w), h * chance.between(top, foot), chance.between(3, 11), sheer(chance.pick(colours), chance.between(0.16, 0.5)))
})

const room: Scene = sheet => {
  const { w, h, chance } = sheet
  // One draw picks a whole palette, so its colours match. `as const` keeps the rows as tuples, so
  // the names are known to be strings.
  const [dark, deep, one, other] = chance.pick([['#1c1740', '#3a2567', '#ff6fc1', '#57d2ff'], ['#10233f', '#1f4a66', '#4fe0d0', '#8f8bff'], ['#2a1738', '#5a2a5c', '#ffa45c', '#ff6fa8']] as const)
  const strip = `M${w * 0.08} 0V${h * 0.4}H${w * 0.92}V0`
  // Three strokes on one path, from wide and faint to thin and white, make a glowing tube. The
  // bars differ in height but share a foot: at a height of 200, one 17.6 tall starts at 86.4 and
  // ends at 104, where the shelf is.
  return [
    wall(sheet, sheet.linear([dark, deep], 60)), glow(sheet, w * 0.1, h * 0.25, 90, one, 0.55), glow(sheet, w * 0.92, h * 0.35, 90, other, 0.5),
    line(strip, sheer(one, 0.16), 12), line(strip, sheer(one, 0.4), 5), line(strip, sheer('#ffffff', 0.8), 1.4),
    box(w * 0.7, h * 0.5, w * 0.4, h * 0.24, 4, '#120f26'), box(w * 0.71, h * 0.51, w * 0.4, h * 0.22, 3, sheet.linear([other, one], 30)),
    box(-4, h * 0.52, w * 0.22, 3, 1, sheer('#ffffff', 0.25)), row(5, i => box(2 + i * w * 0.038, h * (0.52 - 0.06 - (i % 3) * 0.014), w * 0.028, h * (0.06 + (i % 3) * 0.014), 1, sheer(i % 2 ? one : other, 0.5))),
  ].join('')
}

const night: Scene = sheet => {
  const { w, h } = sheet
  // The buildings are as tall as the sheet and run off its lower edge, so just their roofs vary.
  // The window bars follow the lights, which keeps the lights outside.
  return [
    wall(sheet, sheet.linear(['#14193d', '#3d2f6b', '#a35a7d', '#f0a47c'])),
    row(12, i => box(i * w / 11 - 8, h * sheet.chance.between(0.48, 0.66), w / 12, h, 0, sheer('#191437', 0.65))),
    lights(sheet, ['#ffd98a', '#ff9d7a', '#8fd0ff', '#ffffff'], 34, 0.42, 0.95),
    line(`M${w * 0.22} 0V${h}M${w * 0.86} 0V${h}`, '#151129', 5), line(`M0 ${h * 0.14}H${w}`, '#151129', 4),
  ].join('')
}

const cafe: Scene = sheet => {
  const { w, h, chance } = sheet
  const [light, deep] = chance.pick([['#fff3df', '#e0b48c'], ['#f4f5ec', '#a9c0a3'], ['#fdeeee', '#dfa9a4'], ['#eef4fb', '#a3b9d6']] as const)
  // Turns the leaf about its lower tip, 20 units below the centre. Seven leaves from -66 to 66
  // degrees thus fan out from one point.
  const leaf = (x: number, y: number, turn: number) => oval(x, y, 5, 20, sheer('#5f8b62', 0.55), { transform: `rotate(${turn} ${Math.round(x)} ${Math.round(y + 20)})` })
  return [
    wall(sheet, sheet.linear([light, deep], 70)), box(w * 0.56, -6, w * 0.36, h * 0.52, 3, sheer('#ffffff', 0.6)), line(`M${w * 0.74} 0V${h * 0.52}M${w * 0.56} ${h * 0.24}H${w * 0.92}`, deep, 2.4),
    row(7, i => leaf(w * 0.1, h * 0.42, -66 + i * 22)), box(w * 0.04, h * 0.55, w * 0.12, h * 0.12, 4, sheer('#ffffff', 0.8)),
    box(-4, h * 0.66, w + 8, h * 0.03, 0, sheer('#8a5a3c', 0.35)), lights(sheet, ['#ffffff', '#ffe2a8'], 9, 0.02, 0.4),
  ].join('')
}

const evening: Scene = sheet => {
  const { w, h, chance } = sheet
  const colours = chance.pick([['#6f7fd6', '#f2a7c3', '#ffd9a8'], ['#7cc3e8', '#c9e6f2', '#fff2d6'], ['#8a6fc9', '#f08fa8', '#ffc68a']] as const)
  // The opacity is set on the group: on single ovals, the overlaps would show as brighter patches.
  const cloud = (x: number, y: number, size: number) =>
    `<g opacity=".45">${row(5, i => oval(x + (i - 2) * size * 0.6, y - (i % 2) * size * 0.26, size * 0.62, size * 0.32, '#ffffff'))}</g>`
  return [wall(sheet, sheet.linear(colours)), glow(sheet, w * 0.78, h * 0.34, 70, '#fff3cf', 0.9), cloud(w * 0.16, h * 0.26, 26), cloud(w * 0.9, h * 0.56, 32), cloud(w * 0.3, h * 0.72, 36)].join('')
}

export function drawScene(sheet: Sheet): string {
  // Repeated entries are weights: room and cafe have a chance of 2 in 6, night and evening 1 in 6.
  // Scenes use different numbers of draws (room 1, night 182), so whatever draws from this sheet
  // afterwards depends on the scene.
  const scene = sheet.chance.pick([room, room, night, cafe, cafe, evening])(sheet)
  // Mirroring sends x to -x, off the sheet, and the shift by `w` brings it back: on a width of
  // 200, x 20 becomes 180.
  return sheet.chance.happens(0.5) ? scene : placed(sheet.w, 0, 1, 0, mirrored(scene))
}
