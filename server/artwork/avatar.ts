/** Portraits of friendly people. */
import {
  box, disc, line, lit, mirrored, mix, oval, path, placed, row, shaded, sheer, type Sheet,
} from './sheet'

const skins = ['#ffe0c7', '#fbd0b0', '#ffe0c7', '#f3c19c', '#e0a277', '#a86c48']
const hairs = ['#2b2735', '#3f2f35', '#6b4534', '#a8693f', '#e3b063', '#8d7bd8', '#ec8fa9', '#5f9fc4', '#d9d5e3', '#d86a4a']
const browns = ['#6b4534', '#a8693f', '#e3b063', '#d86a4a']
const grounds = [
  ['#ffe3bd', '#ffa889'], ['#d5eaff', '#8fb9f4'], ['#dcf5e2', '#8bcfad'], ['#eee2ff', '#b59cf0'],
  ['#ffdde3', '#f59bae'], ['#fff3c4', '#f8ca69'], ['#d6f5f3', '#74c7c8'], ['#6a66a3', '#2b2856'],
] as const
const clothes = ['#e5604d', '#3f5f93', '#f4f1ec', '#f2b544', '#3d7f74', '#5b4b8a', '#34374a', '#ef93a8']

type Hair = (colour: string, sheet: Sheet) => string
interface Cut { back: Hair, front: Hair }

const fringe = (d: string): Hair => (colour, sheet) =>
  path(d, sheet.linear([lit(colour, 0.25), colour, shaded(colour, 0.12)], 65)) + line('M-27 -33Q-20 -44 -7 -47', sheer(lit(colour, 0.7), 0.5), 3.5)
const hanging = (d: string): Hair => (colour, sheet) => path(d, sheet.linear([shaded(colour, 0.1), shaded(colour, 0.35)]))

const straight = fringe('M-39 4C-48 -72 48 -72 39 4Q36 -10 33 -22Q0 -13 -33 -22Q-36 -10 -39 4Z')
const sideways = fringe('M-39 4C-48 -74 48 -74 39 4Q36 -18 22 -35Q-2 -14 -32 -20Q-36 -8 -39 4Z')
const parted = fringe('M-39 8C-48 -74 48 -74 39 8C37 -16 24 -30 4 -42C-20 -32 -36 -18 -39 8Z')
const messy = fringe('M-40 0C-52 -40 -38 -64 -22 -62C-10 -76 20 -74 26 -62C46 -58 48 -30 40 0L34 -20L25 -12L15 -28L3 -13L-9 -28L-20 -12L-32 -24Z')
const swept = fringe('M-37 -8C-46 -44 -34 -70 -4 -74C30 -82 50 -50 37 -8C35 -22 32 -32 26 -38Q-2 -34 -20 -42Q-34 -28 -37 -8Z')
const none: Hair = () => ''

const bob = hanging('M-47 18C-58 -82 58 -82 47 18Q42 36 26 30H-26Q-42 36 -47 18Z')
const long = hanging('M-50 84C-42 50 -56 0 -45 -28C-34 -76 34 -76 45 -28C56 0 42 50 50 84Q0 100 -50 84Z')
const tails: Hair = (colour, sheet) => {
  const one = hanging('M34 -40C78 -58 88 12 64 62C58 24 50 2 32 -20Z')(colour, sheet) + disc(41, -34, 6, '#ff7a68')
  return one + mirrored(one)
}
const bun: Hair = (colour, sheet) => disc(2, -70, 18, sheet.ball(colour)) + line('M-9 -58Q2 -53 13 -58', '#ffd27a', 4)
const ponytail = hanging('M16 -60C74 -84 90 -8 60 50C58 6 50 -16 22 -34Z')
const curls = (reach: number, size: number): Hair => (colour, sheet) => row(9, i => {
  const turn = Math.PI * (0.96 + i * 0.135)
  const wobble = sheet.chance.between(0.92, 1.1)
  return disc(reach * Math.cos(turn), -14 + reach * wobble * Math.sin(turn), size * wobble, i % 2 ? colour : lit(colour, 0.1))
})
const curlyTop: Hair = (colour, sheet) => curls(33, 13)(colour, sheet) + line('M-22 -50Q-14 -58 -2 -59', sheer(lit(colour, 0.7), 0.5), 3.5)

const cuts: readonly Cut[] = [
  { back: none, front: messy }, { back: none, front: swept }, { back: none, front: sideways },
  { back: bob, front: straight }, { back: bob, front: parted }, { back: long, front: straight },
  { back: long, front: parted }, { back: long, front: sideways }, { back: tails, front: straight },
  { back: bun, front: sideways }, { back: ponytail, front: sideways }, { back: curls(39, 20), front: curlyTop },
]

const bothEyes = (eye: string) => placed(-15, -3, 1, 0, eye) + placed(15, -3, 1, 0, eye)
const openEye = (colour: string) =>
  oval(0, 0, 5, 7, '#2a2233') + oval(0, 2.4, 3.4, 3.8, colour) + disc(1.6, -2.8, 1.9, '#ffffff') + line('M-6 -5Q0 -10 6 -5', '#2a2233', 2)
const eyes: readonly ((colour: string) => string)[] = [
  colour => bothEyes(openEye(colour)),
  colour => bothEyes(openEye(colour)),
  colour => bothEyes(openEye(colour)),
  () => bothEyes(line('M-5.5 2Q0 -5 5.5 2', '#2a2233', 2.8)),
  colour => placed(-15, -3, 1, 0, openEye(colour)) + line('M9.5 -2Q15 3 20.5 -3', '#2a2233', 2.8),
]
const mouths = [
  line('M-6 16Q0 21 6 16', '#a8483f', 2.4),
  path('M-8 14Q0 17 8 14Q6 25 0 25T-8 14Z', '#a23c3c') + path('M-4 22Q0 19 4 22Q2 25 0 25T-4 22Z', '#f58a84'),
  line('M-5 17Q1 20 7 14', '#a8483f', 2.4),
  line('M-6 15Q-3 19 0 15.5Q3 19 6 15', '#a8483f', 2.2),
]

/** What is worn on the head or face, if anything. */
const extras: readonly ((sheet: Sheet, colour: string) => string)[] = [
  (sheet, colour) => {
    const cup = box(35, -18, 15, 32, 7, sheet.body(colour)) + box(46, -11, 5, 18, 2.5, lit(colour, 0.5))
    return line('M-42 -10C-48 -86 48 -86 42 -10', sheet.body(colour), 7) + cup + mirrored(cup) + line('M-43 12Q-40 30 -18 27', '#34374a', 3) + oval(-16, 27, 5, 3.4, '#34374a')
  },
  (sheet, colour) => {
    const side = box(36, -16, 14, 30, 7, sheet.body(colour)) + path('M14 -62L34 -82L40 -48Z', sheet.body(colour)) + path('M22 -61L32 -73L35 -54Z', lit(colour, 0.6))
    return line('M-42 -10C-48 -86 48 -86 42 -10', sheet.body(colour), 7) + side + mirrored(side)
  },
  () => disc(-15, -2, 12, sheer('#ffffff', 0.2), { stroke: '#3a3446', 'stroke-width': 2.4 })
    + disc(15, -2, 12, sheer('#ffffff', 0.2), { stroke: '#3a3446', 'stroke-width': 2.4 }) + line('M-3 -3Q0 -5 3 -3M-27 -4L-35 -7M27 -4L35 -7', '#3a3446', 2.4),
  (sheet, colour) => path('M-44 -22C-50 -84 50 -84 44 -22Q0 -36 -44 -22Z', sheet.body(colour)) + path('M-46 -18Q0 -36 46 -18L45 -32Q0 -50 -45 -32Z', sheet.body(lit(colour, 0.2))) + disc(0, -72, 9, lit(colour, 0.5)),
  (_, colour) => placed(-30, -42, 1, -20, path('M0 0L-14 -9V9ZM0 0L14 -9V9Z', colour), disc(0, 0, 4, lit(colour, 0.5))),
]

const wear: readonly ((sheet: Sheet, colour: string, trim: string) => string)[] = [
  (sheet, colour, trim) => path('M-38 58Q0 96 38 58Q30 40 0 46Q-30 40 -38 58Z', sheet.body(shaded(colour, 0.15)))
    + line('M-12 74V94M12 74V92', trim, 3),
  (_sheet, _colour, trim) => path('M-20 51Q0 78 20 51L26 55Q0 90 -26 55Z', trim),
  (_, colour, trim) => path('M-14 50L0 70L14 50L28 58L8 84L0 72L-8 84L-28 58Z', lit(colour, 0.5)) + path('M-4 74H4L7 100H-7Z', trim),
  (_, colour, trim) => path('M-17 51L0 100L17 51L32 57L22 100H-22L-32 57Z', trim) + line('M-32 57L-20 100M32 57L20 100', shaded(colour, 0.3), 2),
]

function ground(sheet: Sheet): string {
  const { w, h, chance } = sheet
  const [light, deep] = chance.pick(grounds)
  const glow = sheer('#ffffff', 0.28)
  return path(`M0 0H${w}V${h}H0Z`, sheet.linear([light, deep], 60)) + chance.pick([
    () => disc(w / 2, h / 2, 82, glow),
    () => row(9, i => path(`M${w / 2} ${h * 0.6}L${w / 2 + 400 * Math.cos(i * 0.7)} ${h * 0.6 + 400 * Math.sin(i * 0.7)}L${w / 2 + 400 * Math.cos(i * 0.7 + 0.3)} ${h * 0.6 + 400 * Math.sin(i * 0.7 + 0.3)}Z`, sheer('#ffffff', 0.16))),
    () => disc(w * 0.2, h * 0.22, 34, glow) + disc(w * 0.86, h * 0.34, 20, glow) + disc(w * 0.74, h * 0.1, 9, glow),
    () => path(`M0 ${h * 0.66}Q${w * 0.3} ${h * 0.45} ${w * 0.55} ${h * 0.62}T${w} ${h * 0.5}V${h}H0Z`, glow),
  ])()
}

/** Head and shoulders of someone, the chin at 36, cut off below at 100. */
export function drawPerson(sheet: Sheet): string {
  const { chance } = sheet
  const skin = chance.pick(skins)
  // Brown hair on brown skin reads as no hair at all.
  const hair = chance.pick(hairs.filter(hair => skins.indexOf(skin) < 4 || !browns.includes(hair)))
  const shade = mix(skin, '#b8503f', 0.28)
  const colour = chance.pick(clothes)
  const trim = chance.pick(clothes.filter(other => other !== colour))
  const cut = chance.pick(cuts)
  const extra = chance.happens(0.6) ? chance.pick(extras) : undefined
  const blush = sheer(mix(skin, '#ff5f6d', 0.6), 0.4)
  return [
    cut.back(hair, sheet),
    path('M-80 120C-80 74 -48 58 -14 50H14C48 58 80 74 80 120Z', sheet.body(colour)),
    path('M-13 24H13V50Q0 70 -13 50Z', shade),
    chance.pick(wear)(sheet, colour, trim),
    disc(-35, 0, 7, skin), disc(35, 0, 7, mix(skin, shade, 0.3)),
    path('M-35 -14C-35 -58 35 -58 35 -14C36 18 18 36 0 36S-36 18 -35 -14Z', sheet.linear([lit(skin, 0.25), skin, mix(skin, shade, 0.3)], 60)),
    oval(-23, 10, 7, 4.5, blush), oval(23, 10, 7, 4.5, blush),
    chance.pick(eyes)(chance.pick(['#6b4a3a', '#4d79b8', '#4f9277', '#8a62b8'])),
    line('M-21 -17Q-15 -20 -9 -17M9 -17Q15 -20 21 -17', shaded(hair, 0.25), 2.4),
    line('M-1.5 7Q0.5 9 2 7', mix(skin, '#b8503f', 0.5), 2),
    chance.pick(mouths),
    cut.front(hair, sheet),
    extra?.(sheet, trim) ?? '',
  ].join('')
}

export function drawAvatar(sheet: Sheet): string {
  const { w, h } = sheet
  const scale = Math.min(h / 200, w / 130)
  return ground(sheet) + placed(w / 2, h - 96 * scale, scale, 0, drawPerson(sheet))
}
