/** Goods as a studio would photograph them: one thing, a calm ground, soft light. */
import { disc, lit, oval, path, placed, shaded, sheer, type Sheet } from '../sheet'
import { biscuits, bottle, drink, fruit, noodles, snacks, teaTin, thermos } from './food'
import { book, candle, card, desk, figurine, lamp, mug, plant, plush, present, trophy } from './home'
import {
  chair, gamepad, handheld, headphones, keyboard, laptop, microphone, monitor, mouse, mousepad, phoneStand, speaker,
} from './play'
import { backpack, cap, hoodie, sneakers, umbrella, watch } from './wear'
import type { Motif, Tone } from './tone'

/** The words of a picture's name that choose its thing; the first match from the end of the name wins. */
const motifs: readonly (readonly [words: string, draw: Motif])[] = [
  ['headphones headphone headset earphones earbuds', headphones],
  ['keyboard keycaps keypad', keyboard],
  ['mouse', mouse],
  ['mousepad deskmat pad mat', mousepad],
  ['gamepad controller joystick', gamepad],
  ['handheld console', handheld],
  ['chair seat', chair],
  ['monitor screen display tv', monitor],
  ['laptop notebook computer tablet', laptop],
  ['speaker speakers soundbar', speaker],
  ['microphone mic', microphone],
  ['stand phone holder charger', phoneStand],
  ['mug cup coffee', mug],
  ['lamp light lantern', lamp],
  ['desk table', desk],
  ['plant succulent pot flower', plant],
  ['candle scent', candle],
  ['book books artbook novel comic notepad', book],
  ['plush toy doll pillow bear rabbit cat', plush],
  ['figurine figure statue model', figurine],
  ['gift box giftbox blindbox set', present],
  ['trophy medal prize', trophy],
  ['card voucher coupon ticket membership pass', card],
  ['tea tin', teaTin],
  ['snacks snack chips crisps nuts', snacks],
  ['noodles noodle ramen rice soup hotpot', noodles],
  ['fruit apple apples orange oranges peach lychee strawberry', fruit],
  ['cream lotion serum cosmetics perfume shampoo cleanser sunscreen', bottle],
  ['drink cola soda juice can beer milk', drink],
  ['thermos bottle flask tumbler', thermos],
  ['biscuits cookies cookie cake mooncake chocolate', biscuits],
  ['backpack bag satchel', backpack],
  ['sneakers sneaker shoes shoe slippers', sneakers],
  ['hoodie shirt tshirt jacket sweater coat pyjamas', hoodie],
  ['cap hat beanie', cap],
  ['watch band bracelet', watch],
  ['umbrella parasol', umbrella],
]
/**
 * One entry for each word, so lookups need no search through the rows. A word listed in two rows
 * would go to the later one. Keep single spaces in the lists: a double space would add an empty
 * word, which wordsOf can yield too.
 */
const motifByWord = new Map(motifs.flatMap(([words, draw]) => words.split(' ').map(word => [word, draw] as const)))

/** Colour words in a name paint the thing. */
const colourWords: Record<string, string> = {
  red: '#d94a45', black: '#3a3d4d', white: '#eceaf0', blue: '#4a7fd6', pink: '#ef93ab', green: '#5aa27c',
  yellow: '#f2bf4a', purple: '#8a6fd0', orange: '#ee8a45', grey: '#8d93a6', brown: '#a0704f', mint: '#8fd3bd',
}

/**
 * A scene with its matching colours. The accent paints some of the shapes on the wall, and a pair
 * from things becomes the main and second colours of the object.
 */
interface Studio {
  wall: string
  floor: string
  accent: string
  things: readonly (readonly [main: string, second: string])[]
}

/**
 * Pairs stay with their own wall and floor, because drawGoods picks the studio first and then one
 * of its things. Eight studios with three pairs each give 24 schemes.
 */
const studios: readonly Studio[] = [
  { wall: '#f6e3d5', floor: '#efd2bf', accent: '#f0b79c', things: [['#3f6f8f', '#f2b25c'], ['#d8574d', '#f7d9a8'], ['#4c5a7d', '#f08d6e']] },
  { wall: '#dfeaf3', floor: '#c9dcea', accent: '#a8c8e2', things: [['#f08a5d', '#3e5c86'], ['#4a6fb5', '#ffd27a'], ['#f3f0ee', '#e56a5d']] },
  { wall: '#e6efe1', floor: '#d3e2cc', accent: '#aacfab', things: [['#e9765b', '#f8dfa4'], ['#3f7d6b', '#f4c25e'], ['#f5efe2', '#4d9077']] },
  { wall: '#ece5f5', floor: '#dcd1ee', accent: '#c3b0e4', things: [['#7a62c4', '#ffc46b'], ['#ef8fa4', '#6b5fb8'], ['#f7f2fb', '#8a6fd0']] },
  { wall: '#fbeecb', floor: '#f5dfa9', accent: '#f3c86a', things: [['#d8574d', '#fff1cf'], ['#3e6d7c', '#f2864f'], ['#5b4b8a', '#f3a93c']] },
  { wall: '#fae1e2', floor: '#f4cccf', accent: '#eda6ae', things: [['#d9566b', '#ffe1b8'], ['#51618f', '#f59d8c'], ['#fdf3ee', '#e0758a']] },
  { wall: '#e3e4ea', floor: '#d0d2dc', accent: '#b3b7c8', things: [['#3a3d4d', '#ef6a4e'], ['#e8573f', '#40465c'], ['#f4f4f7', '#5a83d8']] },
  { wall: '#d8ecea', floor: '#c0dfdc', accent: '#93c9c4', things: [['#f2795a', '#fbe3b0'], ['#2f7a7d', '#ffc861'], ['#fbf4ea', '#3c9a97']] },
]

/**
 * Paints the scene behind the object. The value of ground is the y where the object stands; the
 * floor starts 14 above it, so the object stands on the floor and not on its far edge.
 */
function studioGround({ wall, floor, accent }: Studio, sheet: Sheet, ground: number): string {
  const { w, h, chance } = sheet
  const middle = w / 2
  // The choices are functions, so just the chosen one is run and asks the sheet for gradients. The
  // big disc reaches 2 below ground, and the floor painted later cuts it off at the horizon; the
  // arch and the slanting bands end on that line by themselves.
  const behind = chance.pick([
    () => disc(middle, ground - 66, 68, sheet.linear([sheer(accent, 0.75), sheer(accent, 0.25)])),
    () => path(`M${middle - 62} ${ground - 14}V${ground - 88}a62 62 0 0 1 124 0V${ground - 14}Z`, sheet.linear([sheer(accent, 0.7), sheer(accent, 0.3)])),
    () => path(`M${middle - 90} 0H${middle - 36}L${middle + 22} ${ground - 14}H${middle - 32}ZM${middle - 24} 0H${middle + 30}L${middle + 88} ${ground - 14}H${middle + 34}Z`, sheer('#ffffff', 0.4)),
    () => disc(middle + 44, ground - 100, 40, sheer(accent, 0.55)) + disc(middle - 56, ground - 52, 24, sheer('#ffffff', 0.5)),
  ])
  // The podium's top is an oval centred on ground, so the object stands in its middle with or
  // without it. Its sides join the oval at its widest, 82 either way.
  const podium = chance.happens(0.4)
    ? path(`M${middle - 82} ${ground}V${ground + 60}H${middle + 82}V${ground}Z`, sheet.linear([floor, lit(floor, 0.7), lit(floor, 0.3), shaded(floor, 0.1)], 0))
    + oval(middle, ground, 82, 14, lit(floor, 0.6))
    : ''
  return [
    path(`M0 0H${w}V${h}H0Z`, sheet.radial([lit(wall, 0.65), wall, shaded(wall, 0.06)], 0.4, 0.3, 0.85)),
    behind(),
    path(`M0 ${ground - 14}H${w}V${h}H0Z`, sheet.linear([floor, lit(floor, 0.35)])),
    podium,
  ].join('')
}

/**
 * Digits and signs both part words, so "mug2" gives "mug" and an empty word. An empty word does no
 * harm as long as neither table has an empty key.
 */
const wordsOf = (slug: string) => slug.toLowerCase().split(/[^a-z]+/)

/**
 * Uses the same split and the same map as drawThing, so true means that drawThing will not leave
 * the object to chance. Words must match whole: "mugs" is not listed and gives false.
 */
export const namesThing = (slug: string) => wordsOf(slug).some(word => motifByWord.has(word))

/** The thing that a name speaks of, or any thing, in the given colours; it stands on the ground at 80. */
export function drawThing(sheet: Sheet, slug: string, [main, second]: readonly [string, string]): string {
  const words = wordsOf(slug)
  // Searching from the end finds the noun that the others describe: "desk-lamp" is a lamp, and
  // "gift-card" is a card rather than a present.
  const named = words.findLast(word => motifByWord.has(word))
  // Without a known word, one row of motifs is picked; a motif counts once there, however many
  // words it has.
  const draw = (named && motifByWord.get(named)) || sheet.chance.pick(motifs)[1]
  // Colours are searched from the front, unlike things, so "black-red-mouse" is black. A word may
  // serve both searches: "orange" alone names a fruit, while "orange-mug" is a mug with an orange
  // main colour.
  const wanted = words.map(word => colourWords[word]).find(Boolean)
  // A colour word replaces the main colour alone; the second still comes from the studio's pair.
  const tone: Tone = { main: wanted ?? main, second, dark: '#2f3142', pale: '#f8f3ec' }
  return draw(sheet, tone, words)
}

export function drawGoods(sheet: Sheet, slug: string): string {
  const { w, h, chance } = sheet
  const studio = chance.pick(studios)
  const size = 0.82
  // Objects end at about 78 in their own units, and 78 times 0.82 is 63.96. Setting the ground 66
  // below the middle therefore puts the object's centre only about 2 below the middle of the
  // sheet. The same 78 is used in the call below to bring its foot onto the ground.
  const ground = h / 2 + 66
  return studioGround(studio, sheet, ground)
    + placed(w / 2, ground - 78 * size, size, 0, drawThing(sheet, slug, chance.pick(studio.things)))
}
