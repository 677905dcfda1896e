/** Portraits of friendly people. */
import { wardrobe } from './person/clothes'
import { drawFace, type Sex } from './person/face'
import { cuts, drawFront } from './person/hair'
import { drawScene } from './person/scene'
import { box, disc, line, lit, mirrored, mix, oval, path, placed, row, shaded, sheer, type Sheet } from './sheet'

const skins = ['#ffe6d6', '#ffe0cc', '#fbd6bd', '#f6cbaa', '#e9b48d']
const hairs = ['#2a2430', '#33262a', '#4a332e', '#6b4638', '#8a5a42', '#a9775a', '#37324e', '#5b2f3a', '#b9a3a8', '#d69aa8']
const clothes = ['#f3efe9', '#2f3446', '#d9c2ae', '#5b6f9c', '#b9586a', '#7a8f7c', '#8c7bb5', '#e7b7bd', '#3f5a66']
const trims = ['#e5604d', '#f2b544', '#8fb8e8', '#f7f3ee', '#ef93a8', '#4fb0a5']

const headset = (sheet: Sheet, colour: string) => {
  const cup = box(33, -10, 13, 29, 6.5, sheet.body(colour)) + box(43, -4, 4, 17, 2, lit(colour, 0.5))
  return line('M-40 -4C-47 -82 47 -82 40 -4', colour, 6) + line('M-37 -26C-30 -66 30 -66 37 -26', sheer('#ffffff', 0.35), 1.4) + cup + mirrored(cup)
    + line('M-40 16Q-38 33 -19 31', '#2c2a3a', 2.2) + oval(-17, 31, 4.4, 2.8, '#2c2a3a')
}
const ears = (sheet: Sheet, colour: string) => {
  const ear = path('M12 -62L33 -83L38 -49Q26 -58 12 -62Z', sheet.body(colour)) + path('M20 -62L31 -74L34 -56Z', '#f6b4c2')
  return headset(sheet, colour) + ear + mirrored(ear)
}
const glasses = () => {
  const glass = path('M4 -2Q15 -6 26 -2Q28 14 15 15Q3 14 4 -2Z', sheer('#ffffff', 0.16)) + line('M26 0L34 -2M4 -2Q15 -6 26 -2Q28 14 15 15Q3 14 4 -2Z', '#3a3446', 1.6)
  return glass + mirrored(glass) + line('M-4 1Q0 -2 4 1', '#3a3446', 1.6)
}
const clip = () => placed(-27, -30, 1, -24, box(-9, -2.4, 18, 4.8, 2.4, '#ffd27a') + row(3, i => disc(i * 5 - 5, 0, 1.4, '#ffffff')))

/** Things that some people wear on their heads. */
const extras: Record<Sex, readonly ((sheet: Sheet, colour: string) => string)[]> = {
  girl: [headset, ears, clip, clip, glasses], boy: [headset, headset, glasses],
}

/** A person down to the elbows, with the chin at 39. Without `sex` chance decides whether it is a girl or a boy. */
export function drawPerson(sheet: Sheet, sex: Sex = sheet.chance.pick(['girl', 'boy'])): string {
  const { chance } = sheet
  const skin = chance.pick(skins)
  // Few men dye their hair.
  const hair = chance.pick(sex === 'boy' ? hairs.slice(0, 7) : hairs)
  const cut = chance.pick(cuts[sex])
  const extra = chance.happens(0.55) ? chance.pick(extras[sex]) : undefined
  const neck = mix(skin, '#b3503f', 0.16)
  const worn = chance.pick(wardrobe)(sheet, chance.pick(clothes), chance.pick(trims))
  return [
    cut.back(hair, sheet),
    path(sex === 'boy' ? 'M-14 26V54L0 92L14 54V26Z' : 'M-10 26V52Q-12 58 -24 63L0 96L24 63Q12 58 10 52V26Z', neck),
    path(sex === 'boy' ? 'M-14 28H14V42Q0 58 -14 42Z' : 'M-10 28H10V44Q0 56 -10 44Z', sheer(mix(skin, '#8f3b34', 0.55), 0.4)),
    sex === 'boy' ? `<g transform="scale(1.12 1)">${worn}</g>` : worn,
    drawFace(sheet, sex, skin, hair, cut.front),
    cut.locks?.(hair, sheet) ?? '',
    drawFront(cut.front, hair, sheet),
    extra?.(sheet, chance.pick([...trims, shaded('#5b6f9c', 0.4)])) ?? '',
  ].join('')
}

const sexOf = (slug: string) => (['girl', 'boy'] as const).find(sex => slug.startsWith(sex))

export function drawAvatar(sheet: Sheet, slug: string): string {
  const { w, h } = sheet
  const scale = 1.04 * Math.min(h / 200, w / 150)
  return drawScene(sheet) + placed(w / 2, h - 100 * scale, scale, 0, drawPerson(sheet, sexOf(slug)))
}

/** The same people from further away. */
export function drawPortrait(sheet: Sheet, slug: string): string {
  const { w, h } = sheet
  const scale = 0.76 * Math.min(h / 200, w / 150)
  return drawScene(sheet) + placed(w / 2, h - 168 * scale, scale, 0, drawPerson(sheet, sexOf(slug)))
}
