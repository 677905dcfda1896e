/** Covers of games that don't exist: one dramatic place each. */
import {
  box, dashes, disc, facet, line, lit, mirrored, mix, oval, path, placed, row, shaded, sheer, within, type Sheet,
} from './sheet'
import { drawGameName } from './slogans'

type Scene = (sheet: Sheet) => string
type Point = readonly [number, number]

/**
 * The whole sheet is covered, so a scene has to paint this first; whatever came before it would
 * vanish.
 */
const sky = (sheet: Sheet, colours: readonly string[]) => path(`M0 0H${sheet.w}V${sheet.h}H0Z`, sheet.linear(colours))
/**
 * The last stop has the same colour at opacity 0, so the disc shows no rim. With the default
 * strength the stops are 0.8, 0.28 and 0.
 */
const glow = (sheet: Sheet, x: number, y: number, r: number, colour: string, strength = 0.8) =>
  disc(x, y, r, sheet.radial([sheer(colour, strength), sheer(colour, strength * 0.35), sheer(colour, 0)]))
/**
 * `count` is meant for a square and grows with the sheet's proportions: 26 on a sheet of 300 by
 * 200 asks for 39. `depth` is the share of the height, from the top, that stars may fall in.
 */
const stars = ({ w, h, chance }: Sheet, count = 26, depth = 0.6) => row(count * w / h, () =>
  disc(chance.between(0, w), chance.between(0, h * depth), chance.between(0.4, 1.3), sheer('#ffffff', chance.between(0.4, 1))))

/** A range of peaks with their lit sides; `top` and `foot` in shares of the height. */
function peaks(sheet: Sheet, top: number, foot: number, colour: string, light: string, width = 70): string {
  const { w, h, chance } = sheet
  // The two extra peaks and the half step to the left let the range run past both edges. With w
  // 200 and width 70 there are five, around -35, 35, 105, 175 and 245 before the random shift of
  // up to 14.
  return row(Math.ceil(w / width) + 2, i => {
    const x = (i - 0.5) * width + chance.between(-14, 14)
    // A summit uses at most 45% of the space between `top` and `foot`: for 0.32 and 0.72 it lies
    // between 0.32 and 0.5 of the height, which leaves a slope below it.
    const y = h * (top + chance.between(0, (foot - top) * 0.45))
    // At the default width of 70 a half base measures at least 52.5, so two neighbours cover 105
    // together, while their centres are at most 98 apart. The feet therefore overlap and leave no
    // gap in the range.
    const half = width * chance.between(0.75, 1.05)
    const base = h * foot
    const rise = base - y
    // The lit side is laid over the full peak and shares its left edge. Its inner border swings
    // left of the summit line at 35% of the drop, right of it at 55%, then back left at the base,
    // which gives a jagged ridge. The strip added after the row starts 1 unit above the foot to
    // hide the seam.
    return facet([[x - half, base], [x, y], [x + half, base]], colour)
      + facet([[x - half, base], [x, y], [x - half * 0.12, y + rise * 0.35], [x + half * 0.08, y + rise * 0.55], [x - half * 0.3, base]], light)
  }) + path(`M0 ${h * foot - 1}H${w}V${h}H0Z`, colour)
}

const mountains: Scene = sheet => {
  const { w, h, chance } = sheet
  // `as const` keeps each palette a tuple of five, so the destructured names are strings to the
  // compiler and not possibly undefined.
  const [high, low, far, near, sun] = chance.pick([
    ['#2b2a63', '#f4936c', '#8a5a8c', '#2d2350', '#ffe0a3'],
    ['#0f3557', '#8fd6cf', '#4b8ea3', '#123247', '#fff6d0'],
    ['#4b1f4f', '#ff9b6a', '#a8466a', '#351541', '#ffd98a'],
  ] as const)
  const x = w * chance.between(0.35, 0.65)
  // The ledge in the foreground and the figure on it are both placed from this value; moving one
  // without the other would leave the figure in the air.
  const heroX = w / 2 + 24
  // Parts are painted from back to front. The haze between 0.66 and 0.86 of the height veils the
  // foot of the far range at 0.72 and must precede the near range. At h 200 the ledge is at about
  // 164 under the figure, whose feet reach 165, and both use `near`, so they join without an edge.
  return [
    sky(sheet, [high, mix(high, low, 0.5), low]), stars(sheet, 18, 0.35),
    glow(sheet, x, h * 0.4, 80, sun), disc(x, h * 0.4, 25, sun),
    peaks(sheet, 0.32, 0.72, far, mix(far, sun, 0.4)),
    path(`M0 ${h * 0.66}H${w}V${h * 0.86}H0Z`, sheet.linear([sheer(low, 0), sheer(low, 0.75), sheer(low, 0)])),
    peaks(sheet, 0.58, 0.92, mix(far, near, 0.65), mix(far, near, 0.3), 52),
    path(`M0 ${h}V${h * 0.93}Q${w * 0.3} ${h * 0.9} ${heroX - 30} ${h * 0.84}L${heroX + 16} ${h * 0.81}Q${heroX + 30} ${h * 0.92} ${w} ${h * 0.95}V${h}Z`, near),
    placed(heroX, h * 0.815, 0.5, 0,
      path('M-8 4L-6 -20Q-30 -16 -44 4Q-24 -34 -6 -42H6L9 4L4 5L1 -14L-3 5Z', near), disc(0, -48, 7.5, near),
      path('M-6 -38Q-34 -34 -50 -6Q-26 -22 -4 -14Z', '#e5533f'), line('M12 -36L26 -82', mix(near, sun, 0.5), 3), line('M4 -36L16 -46', near, 5),
    ),
  ].join('')
}

const robot: Scene = sheet => {
  const { w, h, chance } = sheet
  const [high, low, paint, eye] = chance.pick([
    ['#182848', '#e8825a', '#d9dde8', '#ffd34d'], ['#241a44', '#c25a8a', '#7f8fd0', '#6dffe0'], ['#10343c', '#7cc4a4', '#ed7b4b', '#e8fff2'],
  ] as const)
  const dark = shaded(paint, 0.65)
  // The smaller ratio wins, so the figure keeps its proportions. At 175 by 235 the scale is 1 and
  // the origin lies at 122: the horns end at 8, while the feet at 252 run below the edge, behind
  // the dark ground painted later.
  const scale = Math.min(w / 175, h / 235)
  // Arm and leg exist for the right side alone; `mirrored` supplies the left one from the same
  // markup, so an edit here changes both sides.
  const arm = [
    path('M40 -36L70 -46L82 -26L76 -2L46 -8Z', sheet.body(paint)), box(55, -6, 17, 34, 4, dark),
    path('M48 24H80L84 66L72 74H54L46 64Z', sheet.body(paint)), path('M50 36H80V42H50Z', eye),
  ].join('')
  const leg = path('M8 40H34L40 80L44 130H4Z', sheet.body(shaded(paint, 0.15))) + path('M6 78H42L46 100H2Z', sheet.body(paint))
  return [
    sky(sheet, [high, mix(high, low, 0.55), low]),
    glow(sheet, w / 2, h * 0.46, 120, lit(low, 0.4), 0.85),
    row(w / 17 + 1, i => box(i * 17, h * chance.between(0.46, 0.7), 15, h, 0, mix(high, low, 0.42))),
    row(w / 26 + 1, i => {
      // The height is drawn once and kept, because the building and its column of windows both
      // start from it. A second call to `between` would give the windows another roof.
      const top = h * chance.between(0.6, 0.82)
      return box(i * 26, top, 22, h, 0, mix(high, low, 0.2)) + dashes(`M${i * 26 + 6} ${top + 6}V${h}`, sheer(eye, 0.45), 3, '3 7')
    }),
    placed(w / 2, h * 0.52, scale, 0,
      path('M-44 -20L-80 -100L-14 -46ZM44 -20L80 -100L14 -46Z', sheet.body(shaded(paint, 0.35))),
      leg, mirrored(leg), arm, mirrored(arm),
      path('M-44 -42L-14 -52H14L44 -42L36 14L22 44H-22L-36 14Z', sheet.body(paint)),
      path('M-22 -36H22L14 -2H-14Z', dark), disc(0, -20, 17, sheer(eye, 0.3)), disc(0, -20, 9, eye), disc(0, -20, 4, '#ffffff'),
      path('M-20 12H20L13 34H-13Z', dark), path('M-36 -30L-24 -34L-18 -2L-32 6ZM36 -30L24 -34L18 -2L32 6Z', '#e5533f'),
      path('M-17 -58L-20 -80L-10 -92H10L20 -80L17 -58L8 -50H-8Z', sheet.body(paint)), path('M-15 -78H15L12 -68L3 -65H-3L-12 -68Z', dark),
      path('M-12 -75L-3 -71V-68L-11 -70ZM12 -75L3 -71V-68L11 -70Z', eye), path('M0 -90L-22 -114L-6 -88ZM0 -90L22 -114L6 -88Z', '#ffcf5c'),
    ),
    path(`M0 ${h}V${h * 0.94}Q${w * 0.25} ${h * 0.86} ${w * 0.5} ${h * 0.93}T${w} ${h * 0.9}V${h}Z`, sheer(high, 0.9)),
    row(14, () => disc(chance.between(0, w), chance.between(h * 0.3, h), chance.between(0.7, 2), sheer(eye, 0.8))),
  ].join('')
}

const cards: Scene = sheet => {
  const { w, h, chance } = sheet
  const [deep, light] = chance.pick([['#2c1a5a', '#a06ae8'], ['#0e3a4f', '#3fb8b0'], ['#5a1630', '#f0825c']] as const)
  const gold = '#f8cf7c'
  // The order is that of the fan from left to right. The third mark is a crescent made by laying a
  // disc over another, so that disc must keep the colour of the card face, `#fff6e4`.
  const marks = [
    path('M0 -24L17 0L0 24L-17 0Z', sheet.body('#ef5b5b')),
    path('M0 25C-32 2 -24 -24 -8 -22Q-2 -21 0 -13Q2 -21 8 -22C24 -24 32 2 0 25Z', sheet.body('#f07a94')),
    disc(0, 0, 20, sheet.ball('#f8b84a')) + disc(8, -6, 17, '#fff6e4'),
    path('M0 -26C18 -8 24 4 14 18Q6 26 0 22Q-6 26 -14 18C-24 4 -18 -8 0 -26Z', sheet.body('#5a8be0')),
    path('M-4 -26L16 -6H4L12 24L-16 -2H-3Z', sheet.body('#8a6fe0')),
  ]
  // Cards turn about a point below them in steps of 22 degrees, from -44 to 44. The top corner of
  // the outer card lands at 31 cos 44° + 154 sin 44°, about 129, so the fan is about 259 wide and
  // just fits the 262 used here.
  const scale = Math.min(w / 262, h / 190)
  // The origin of the fan is lowered by 82 times the scale, which brings the cards back to the
  // middle. Later cards cover the right side of earlier ones, so the first four marks move 9 to
  // the left and the last, uncovered, stays centred. The rays behind start 0.524 radians apart, a
  // twelfth of a turn, and are 0.2 wide.
  return [
    sky(sheet, [deep, mix(deep, light, 0.65), deep]),
    row(12, i => path(`M${w / 2} ${h * 0.6}L${w / 2 + 500 * Math.cos(i * 0.524)} ${h * 0.6 + 500 * Math.sin(i * 0.524)}L${w / 2 + 500 * Math.cos(i * 0.524 + 0.2)} ${h * 0.6 + 500 * Math.sin(i * 0.524 + 0.2)}Z`, sheer(lit(light, 0.5), 0.13))),
    glow(sheet, w / 2, h * 0.5, 110, lit(light, 0.6), 0.85),
    placed(w / 2, h * 0.5 + 82 * scale, scale, 0, glow(sheet, 0, -22, 50, '#fff1c8', 0.9), facet([[0, -52], [20, -28], [0, 6], [-20, -28]], sheet.body(gold)), facet([[0, -52], [7, -28], [0, 6], [-20, -28]], sheer('#ffffff', 0.45)), ...marks.map((mark, i) => placed(0, 0, 1, (i - 2) * 22,
      box(-29, -152, 62, 92, 8, sheer(deep, 0.45)), box(-31, -154, 62, 92, 8, '#fff6e4'),
      box(-27, -150, 54, 84, 5, 'none', { stroke: gold, 'stroke-width': 2 }), placed(i < 4 ? -9 : 0, -106, 0.66, 0, mark),
      disc(-21, -144, 2.6, gold), disc(21, -72, 2.6, gold),
    ))),
    row(18, () => {
      // The sparkle path reaches 8 units from its centre, so dividing by 5 gives arms between 2.4
      // and 8 units long.
      const size = chance.between(1.5, 5)
      return placed(chance.between(0, w), chance.between(0, h), size / 5, 0, path('M0 -8Q1 -1 8 0Q1 1 0 8Q-1 1 -8 0Q-1 -1 0 -8Z', lit(gold, 0.4)))
    }),
  ].join('')
}

const castle: Scene = sheet => {
  const { w, h, chance } = sheet
  const [high, low, stone, roof] = chance.pick([
    ['#3a4f9c', '#f9c6a8', '#e9dfe6', '#d8574d'], ['#1c1d4a', '#7a62b8', '#8c86b8', '#3a2f78'], ['#2a7a9c', '#d9f0d2', '#f4ead6', '#3f74b8'],
  ] as const)
  const shade = shaded(stone, 0.22)
  const window = '#ffd98a'
  // Towers share the ground line y 62, so the height follows from `top`, and the roof rises 1.8
  // times the width. `tower(2, -58, 20)` has a body of 120 and a roof ending at -94, with the flag
  // 11 higher. The window hangs at a fixed distance below `top`, whatever the height. Calls
  // further down paint over earlier ones, which decides which tower stands in front.
  const tower = (x: number, top: number, wide: number, colour = sheet.tube(stone)) => [
    box(x - wide / 2, top, wide, 62 - top, 0, colour), box(x - wide / 2 - 2.5, top, wide + 5, 6, 1, shade),
    path(`M${x - wide / 2 - 5} ${top}L${x} ${top - wide * 1.8}L${x + wide / 2 + 5} ${top}Z`, sheet.body(roof)),
    line(`M${x} ${top - wide * 1.8}V${top - wide * 1.8 - 11}L${x + 0.1} ${top - wide * 1.8 - 10}`, shade, 1.3), path(`M${x} ${top - wide * 1.8 - 11}l11 3.5l-11 3.5Z`, '#f2b544'),
    path(`M${x - 2.5} ${top + 22}v-6a2.5 2.5 0 0 1 5 0v6Z`, window),
  ].join('')
  const moonX = w * chance.between(0.2, 0.32)
  const scale = Math.min(w / 160, h / 190)
  // The trees along the lower edge are 16 wide and 16 apart, so they touch. One rises 22 to 40
  // units and then falls 40, so it ends on or below the edge and the closing side leaves no sky
  // under it.
  return [
    sky(sheet, [high, mix(high, low, 0.6), low]), stars(sheet, 14, 0.4),
    glow(sheet, moonX, h * 0.24, 55, '#fff3d0'), disc(moonX, h * 0.24, 17, '#fff6df'),
    peaks(sheet, 0.42, 0.76, mix(high, low, 0.55), mix(high, low, 0.75)),
    ...[0.4, 0.52].map((y, i) => path(`M${w * (0.6 - i * 0.6)} ${h * y}q14 -12 28 -3q10 -12 26 0q16 -4 20 5H${w * (0.6 - i * 0.6) - 8}Z`, sheer('#ffffff', 0.45))),
    placed(w / 2 + 6, h * 0.5, scale, 0,
      path('M-110 140Q-66 48 -40 46H44Q72 50 114 140Z', sheet.linear(['#5d8a68', '#2f5450'])),
      tower(-20, -34, 15), tower(24, -22, 14), tower(2, -58, 20), tower(-38, 4, 14), tower(42, 8, 13),
      box(-38, 16, 80, 46, 0, sheet.linear([stone, shade])), dashes('M-38 14H42', stone, 6, '6 5'),
      path('M-8 62V40a10 10 0 0 1 20 0V62Z', '#4a3348'), path('M-5 62V41a7 7 0 0 1 14 0V62Z', window),
      path('M-6 62H10Q20 76 -2 90T24 140H-26Q-32 108 -14 92T-6 62Z', '#f0d9ae'),
    ),
    path(`M0 ${h}V${h * 0.88}Q${w * 0.16} ${h * 0.84} ${w * 0.36} ${h * 0.95}Q${w * 0.66} ${h * 0.98} ${w} ${h * 0.86}V${h}Z`, '#1f3d42'),
    row(w / 16 + 1, i => path(`M${i * 16 - 8} ${h}l8 -${(chance.between(22, 40)).toFixed(0)}l8 40Z`, '#17313a')),
  ].join('')
}

const racing: Scene = sheet => {
  const { w, h, chance } = sheet
  const [high, low, car, trim] = chance.pick([
    ['#2a1b5c', '#ff8f6b', '#ef4d4d', '#ffd34d'], ['#0f3a66', '#ffc98a', '#2f8fe0', '#ffffff'], ['#3c1748', '#ff6f91', '#f7b32f', '#3a2a5c'],
  ] as const)
  // The sun, the ground and the vanishing road hang on this height. The peaks reach slightly
  // lower, to 0.47, and the ground painted after them covers their foot.
  const horizon = h * 0.46
  const x = w / 2
  const scale = Math.min(w / 190, h / 200)
  // This is the right half of the car. Its central shapes go to -1, past the middle, so the
  // mirrored half overlaps by 2 units and no seam shows down the centre.
  const half = [
    path('M44 22H80V54H50Z', '#17162a'), path('M16 -34L40 -32L58 -4L84 4Q92 22 86 40H-1V-34Z', sheet.linear([lit(car, 0.3), car, shaded(car, 0.25)])),
    path('M-1 -28H34L48 -4H-1Z', sheet.linear(['#20203c', '#5a6a9c'])), path('M46 8L82 12L78 23L52 20Z', trim), path('M46 8L82 12L81 15L49 12Z', '#ffffff'),
    path('M-1 26H70L64 40H-1Z', '#1d1b34'), path('M6 -34H16L22 -6H10Z', sheer(trim, 0.85)), path('M10 -4L22 -4L30 24H14Z', trim),
  ].join('')
  // The road widens with the height, not the width: at h 200 it is 14 wide on the horizon and 340
  // at the bottom, where the sheet's sides cut it off. The bright kerbs use the same outer line
  // and taper from 26 units to a point.
  return [
    sky(sheet, [high, low, low]), glow(sheet, x, horizon, 120, '#ffe6b0'), disc(x, horizon - 12, 38, sheet.linear(['#fff3c8', '#ffb36b'])),
    peaks(sheet, 0.32, 0.47, mix(high, low, 0.4), mix(high, low, 0.58), 46),
    path(`M0 ${horizon}H${w}V${h}H0Z`, sheet.linear([mix(high, low, 0.3), high])),
    path(`M${x - 7} ${horizon}H${x + 7}L${x + h * 0.85} ${h}H${x - h * 0.85}Z`, sheet.linear(['#5c5478', '#2b2745'])),
    ...[1, -1].map(side => path(`M${x + side * 7} ${horizon}L${x + side * h * 0.85} ${h}H${x + side * h * 0.72}Z`, sheet.linear([trim, '#ffffff']))),
    row(7, () => {
      const y = chance.between(h * 0.5, h * 0.95)
      // Streaks start in the left fifth or between 0.75 and 0.9 of the width, which keeps the
      // middle of the road free. The car is painted after them and covers those it meets.
      const from = chance.happens(0.5) ? chance.between(0, w * 0.2) : chance.between(w * 0.75, w * 0.9)
      return line(`M${from} ${y}h${chance.between(14, 34).toFixed(0)}`, sheer('#ffffff', 0.5), 1.4)
    }),
    placed(x, h * 0.7, scale, -3,
      oval(0, 54, 100, 9, sheer('#0c0a20', 0.55)), path('M-80 -44H80V-36H-80Z', shaded(car, 0.35)), box(-50, -40, 5, 22, 0, '#1d1b34'), box(45, -40, 5, 22, 0, '#1d1b34'),
      half, mirrored(half), glow(sheet, -66, 15, 24, '#fff6c8', 0.9), glow(sheet, 66, 15, 24, '#fff6c8', 0.9),
    ),
  ].join('')
}

const neonCity: Scene = sheet => {
  const { w, h, chance } = sheet
  const [ink, pink, cyan] = chance.pick([['#150f38', '#ff4f9a', '#4de8ff'], ['#0c1c3c', '#ff8a4d', '#5affc8'], ['#25103c', '#b46bff', '#ffd45c']] as const)
  // The box is as tall as the sheet and starts at `top`, so it runs out below and shows no lower
  // edge. Windows are three dashed lines at a quarter, half and three quarters of the width, and
  // each picks its own rhythm.
  const block = (x: number, wide: number, top: number, colour: string, light: string) => [
    box(x, top, wide, h, 1, sheet.linear([colour, mix(colour, light, 0.25)])),
    ...[0.25, 0.5, 0.75].map(at => dashes(`M${x + wide * at} ${top + 7}V${h}`, sheer(light, 0.6), 2.4, chance.pick(['3 5', '3 5 3 11', '6 5 3 8']))),
    line(`M${x} ${top}H${x + wide}`, light, 1.3),
  ].join('')
  // The dashed stroke is 26 long and repeats 4 on, 3 off, so four marks fit inside the frame, at
  // 0, 7, 14 and 21.
  const sign = (x: number, y: number, colour: string) =>
    box(x, y, 11, 34, 2.5, sheer(colour, 0.25), { stroke: colour, 'stroke-width': 1.5 }) + dashes(`M${x + 5.5} ${y + 5}v26`, colour, 5, '4 3')
  // Both rows of towers step down towards the middle and leave the sun and street in view. At w
  // 240 the left row has four: the first top lies between 0.2 and 0.24 of the height, the fourth
  // between 0.5 and 0.54. Blocks are 27 wide at steps of 29, so they do not overlap. The four bars
  // across the sun thicken from 1.5 to 4.5 as they go down.
  return [
    sky(sheet, [ink, mix(ink, pink, 0.35), mix(ink, pink, 0.8)]), stars(sheet, 12, 0.3),
    glow(sheet, w / 2, h * 0.5, 105, pink, 0.9), disc(w / 2, h * 0.4, 40, sheet.linear([lit(pink, 0.7), pink])),
    row(4, i => box(w / 2 - 42, h * 0.4 + 6 + i * 8, 84, 1.5 + i, 0, mix(ink, pink, 0.55))),
    row(w / 20 + 1, i => box(i * 20 - 4, h * chance.between(0.4, 0.62), 17, h, 0, mix(ink, pink, 0.3))),
    row(w / 2 / 30, i => block(i * 29 - 8, 27, h * (0.2 + (i + chance.next() * 0.4) * 30 / w * 0.8), ink, i % 2 ? pink : cyan)),
    row(w / 2 / 30, i => block(w - 21 - i * 29, 27, h * (0.16 + (i + chance.next() * 0.4) * 30 / w * 0.8), ink, i % 2 ? cyan : pink)),
    sign(w * 0.13, h * 0.42, cyan), sign(w * 0.82, h * 0.36, pink),
    path(`M${w / 2 - 9} ${h * 0.72}H${w / 2 + 9}L${w / 2 + 80} ${h}H${w / 2 - 80}Z`, sheet.linear([mix(ink, pink, 0.7), ink])),
    line(`M${w / 2 - 9} ${h * 0.72}L${w / 2 - 80} ${h}M${w / 2 + 9} ${h * 0.72}L${w / 2 + 80} ${h}`, cyan, 1.6),
    placed(w / 2, h * 0.87, 0.62, 0,
      oval(0, 34, 30, 4, sheer(cyan, 0.5)), path('M-9 34L-7 -2Q-16 -8 -13 -24Q0 -34 13 -24Q16 -8 7 -2L9 34H2L0 8L-2 34Z', '#0b0820'), disc(0, -38, 9, '#0b0820'),
      line('M-13 -24Q0 -34 13 -24M9 -42Q7 -48 0 -48', pink, 2), line('M17 -6L34 -44', cyan, 3.5),
    ),
  ].join('')
}

const space: Scene = sheet => {
  const { w, h, chance } = sheet
  const [ink, cloud, planet, ring] = chance.pick([['#120f33', '#7a4fc0', '#f08a5d', '#ffe0a8'], ['#081c33', '#2f8fa8', '#e0b45c', '#bff0e8'], ['#1f0d2e', '#c0466f', '#5f8fe0', '#ffd3e0']] as const)
  const scale = Math.min(w / 200, h / 200)
  // The ring comes in two halves: the faint upper arc before the planet, the strong lower arc
  // after it, so that it seems to pass round. The stripes run to 60 on either side, beyond the
  // planet's radius of 50, and need the clip to stay on it.
  return [
    sky(sheet, [ink, mix(ink, cloud, 0.4), ink]),
    glow(sheet, w * 0.25, h * 0.7, 110, cloud, 0.7), glow(sheet, w * 0.75, h * 0.25, 90, cloud, 0.6), stars(sheet, 60, 1),
    placed(w * 0.62, h * 0.4, scale, -18,
      path('M-88 0A88 20 0 0 1 88 0L72 0A72 14 0 0 0 -72 0Z', sheer(ring, 0.5)), disc(0, 0, 50, sheet.ball(planet)),
      within(sheet.clip('<circle r="50"/>'),
        line('M-60 -22Q0 -6 60 -24M-60 14Q0 34 60 12', sheer(lit(planet, 0.5), 0.35), 8),
        line('M-60 -4Q0 14 60 -6', sheer(shaded(planet, 0.5), 0.3), 5),
      ),
      path('M-88 0A88 20 0 0 0 88 0L72 0A72 14 0 0 1 -72 0Z', sheer(ring, 0.9)),
    ),
    placed(w * 0.34, h * 0.7, scale, 38,
      path('M-7 30Q0 90 7 30Z', sheet.linear(['#fff2b0', sheer('#ff7a4d', 0)])), path('M-14 10L-34 36L-12 30ZM14 10L34 36L12 30Z', sheet.body('#e5533f')),
      path('M0 -48C18 -28 17 6 11 32H-11C-17 6 -18 -28 0 -48Z', sheet.tube('#eef0f8')), path('M0 -48C8 -40 12 -30 14 -22H-14C-12 -30 -8 -40 0 -48Z', sheet.body('#e5533f')),
      disc(0, -6, 7, '#2b3d6b'), disc(-1, -7, 5, '#8fd8f4'),
    ),
    row(9, () => facet(rock(chance.between(0, w), chance.between(h * 0.1, h), chance.between(1.5, 5)), mix(ink, planet, 0.5))),
  ].join('')
}

/**
 * The outline is fixed and lopsided, so rocks differ in place and size but not in shape. For
 * centre 0, 0 and r 10 the corners are -10, 0; -3, -10; 8, -6; 10, 4 and 0, 10.
 */
function rock(x: number, y: number, r: number): Point[] {
  return [[x - r, y], [x - r * 0.3, y - r], [x + r * 0.8, y - r * 0.6], [x + r, y + r * 0.4], [x, y + r]]
}

const sea: Scene = sheet => {
  const { w, h, chance } = sheet
  const [high, low, water, sail] = chance.pick([['#3b4f8f', '#ffc49a', '#2f6f95', '#fff3dc'], ['#173a52', '#9fe0d0', '#1f6b7a', '#f2684f'], ['#4a2459', '#ff9f7a', '#6b3a78', '#ffe3b0']] as const)
  // One repeat is 40 wide: a crest of 20, then `t` mirrors its control point and makes a trough of
  // 20. A curve reaches half of its control height, so `rise` 7 gives 3.5 up and down. The extra
  // repeat carries the line past the right edge before the shape closes along the bottom.
  const wave = (y: number, rise: number, colour: string) =>
    path(`M0 ${h}V${h * y}${row(w / 40 + 1, () => `q10 ${-rise} 20 0t20 0`)}V${h}Z`, colour)
  const scale = Math.min(w / 170, h / 190)
  const rim = sheer('#2b1a33', 0.25)
  // The ship goes between the first wave and the other three, so the nearer water hides the bottom
  // of the hull. At 170 by 190 the hull would end near 164, while the next wave starts around 148.
  return [
    sky(sheet, [high, low]), glow(sheet, w * 0.68, h * 0.5, 90, '#fff3c8'), disc(w * 0.68, h * 0.5, 26, '#fff6da'),
    ...[0.16, 0.28].map((y, i) => path(`M${w * (0.08 + i * 0.55)} ${h * y}q12 -16 28 -6q14 -14 30 2q18 -4 20 8h-86q-2 -6 8 -4Z`, sheer('#ffffff', 0.4))),
    wave(0.66, 5, mix(water, low, 0.45)),
    placed(w * 0.46, h * 0.62, scale, -4,
      box(-2, -92, 4, 110, 0, '#6b4534'), box(-38, -66, 3.5, 84, 0, '#6b4534'), box(34, -62, 3.5, 80, 0, '#6b4534'),
      path('M-28 -84H28Q38 -64 26 -46H-26Q-16 -64 -28 -84ZM-32 -40H32Q44 -14 30 4H-30Q-18 -14 -32 -40Z', sheet.body(sail)),
      path('M-56 -58H-18Q-10 -30 -20 0H-54Q-44 -30 -56 -58ZM20 -54H54Q62 -28 52 0H20Q30 -28 20 -54Z', sheet.body(shaded(sail, 0.08))),
      path('M-30 -30Q-18 -26 34 -30L35 -22Q-18 -18 -25 -22Z', rim), path('M0 -92L24 -100L0 -106Z', '#e5533f'),
      path('M-70 4L-52 12H50L84 -2Q72 42 46 46H-42Q-62 38 -70 4Z', sheet.body('#8a5236')), line('M-62 18Q0 24 72 16', '#f2c46a', 3), dashes('M-44 30H46', '#ffe3a0', 5, '5 9'),
    ),
    wave(0.78, 7, water), wave(0.87, 9, shaded(water, 0.3)), wave(0.95, 6, shaded(water, 0.55)),
  ].join('')
}

/** Words of a picture's name that choose its scene. */
const scenes: readonly (readonly [words: string, draw: Scene])[] = [
  ['mountain mountains peak quest legend world snow hero', mountains],
  ['mech robot steel war battle titan arena', robot],
  ['card cards deck chess mahjong poker board tarot', cards],
  ['castle kingdom tower magic fantasy dragon crown', castle],
  ['racing race speed drift car wheels', racing],
  ['neon city night cyber street shooter ninja', neonCity],
  ['space star stars galaxy orbit planet moon', space],
  ['sea ocean pirate ship sail island', sea],
]

export function drawGame(sheet: Sheet, slug: string): string {
  const words = slug.toLowerCase().split(/[^a-z]+/)
  // The order of `scenes` decides, not that of the slug: `neon-racing` becomes the racing scene,
  // because that entry comes before the city.
  const named = scenes.find(([names]) => names.split(' ').some(name => words.includes(name)))
  // The scene covers the whole sheet, so the name must be added after it. A scene is picked by
  // chance when no word matches.
  return (named ?? sheet.chance.pick(scenes))[1](sheet) + drawGameName(sheet, slug)
}
