/** Round icons for graphic navigation. */
import { box, dashes, disc, line, lit, path, placed, row, shaded, sheer, type Sheet } from './sheet'

/**
 * The list has eight entries and 3 shares no factor with 8, so `at * 3 % colours.length` visits
 * the whole list before a colour returns: signs 0 to 8 take entries 0, 3, 6, 1, 4, 7, 2, 5, 0.
 * With nine colours the same step would reach three of them.
 */
const colours = ['#ff7a5c', '#f7a531', '#4fb58a', '#4d9be8', '#8a74e8', '#ef6a94', '#2fb0b8', '#e8574f'] as const
/**
 * drawNavigation searches the finished markup for exactly this text to make the shadow, so the
 * light parts of a sign have to be painted with this constant. Another spelling such as `#fff`
 * would stay bright inside the shadow.
 */
const white = '#ffffff'

/** A white sign between -50 and 50; `ink` is the colour behind it, for its cuts. */
type Sign = (ink: string) => string

/**
 * An entry's position has two effects: the first entry sharing a word with the slug wins, and its
 * index sets the colour, so inserting a sign in the middle recolours those after it. `gift-shop`
 * gets the present at index 2, not the bag at index 8. Whole words are compared, so `giftcard`
 * passes the present by and finds its own entry. Inside a sign, cuts in `ink` must come after the
 * white they cut.
 */
const signs: readonly (readonly [words: string, draw: Sign])[] = [
  ['play game games escort companion', ink => path('M-24 -24C-42 -24 -46 -4 -48 14C-50 34 -38 36 -30 26L-20 15H20L30 26C38 36 50 34 48 14C46 -4 42 -24 24 -24Z', white) + line('M-24 -12V6M-33 -3H-15', ink, 6) + disc(19, 2, 4.5, ink) + disc(29, -8, 4.5, ink)],
  ['coupon voucher ticket', ink => path('M-44 -28H44V-9A9 9 0 0 0 44 9V28H-44V9A9 9 0 0 0 -44 -9Z', white) + dashes('M14 -26V28', ink, 3.5, '6 5') + path('M-14 -14L-9 -4L2 -3L-6 4L-4 15L-14 9L-24 15L-22 4L-30 -3L-19 -4Z', ink)],
  ['gift present points prize', ink => path('M-40 -18H40V0H-40ZM-34 6H34V42H-34Z', white) + path('M-5 -18H5V42H-5Z', ink) + line('M0 -20C-14 -50 -40 -36 -24 -20M0 -20C14 -50 40 -36 24 -20', white, 7)],
  ['member vip level crown', ink => path('M-44 -24L-22 -4L0 -36L22 -4L44 -24L34 30H-34Z', white) + disc(0, 12, 7, ink)],
  ['sale flash discount hot', () => path('M10 -48L-32 8H-4L-12 48L32 -12H4Z', white)],
  ['sign calendar daily task', ink => box(-38, -32, 76, 72, 12, white) + path('M-38 -12H38V-6H-38Z', ink) + line('M-18 -42V-26M18 -42V-26', white, 8) + line('M-15 14L-3 25L18 3', ink, 8)],
  ['digital headset audio voice', () => line('M-34 12V0C-34 -46 34 -46 34 0V12', white, 9) + box(-44, 2, 20, 36, 9, white) + box(24, 2, 20, 36, 9, white)],
  ['food snack tea drink', ink => path('M-36 -12H26V12C26 40 -36 40 -36 12Z', white) + line('M28 -4C48 -6 46 20 24 18', white, 7) + line('M-18 -24V-38M-4 -24V-42M10 -24V-38', white, 6) + path('M-5 18C-20 6 -14 -4 -5 2C4 -4 10 6 -5 18Z', ink)],
  ['shop goods mall bag store', ink => path('M-36 -18H36L42 42H-42Z', white) + line('M-16 -8V-22C-16 -46 16 -46 16 -22V-8', white, 7) + line('M-16 0C-16 22 16 22 16 0', ink, 6)],
  ['clothes wear fashion', ink => path('M-18 -36Q0 -22 18 -36L46 -18L36 4L26 -2V40H-26V-2L-36 4L-46 -18Z', white) + disc(0, 8, 8, ink)],
  ['rank top trophy star', () => path('M0 -46L14 -16L46 -12L22 10L28 42L0 26L-28 42L-22 10L-46 -12L-14 -16Z', white)],
  ['chat message service help', ink => path('M-44 -4C-44 -52 44 -52 44 -4S10 38 -8 34L-30 44L-28 26Q-44 16 -44 -4Z', white) + row(3, i => disc(-18 + i * 18, -4, 5, ink))],
  ['all more category', () => row(4, i => box(i % 2 ? 5 : -37, i < 2 ? -37 : 5, 32, 32, i === 1 ? 16 : 9, white))],
  ['group friends', ink => path('M-54 34C-54 8 -44 2 -32 2S-10 8 -10 34ZM10 34C10 8 20 2 32 2S54 8 54 34Z', white) + disc(-32, -14, 13, white) + disc(32, -14, 13, white) + path('M-30 44C-30 8 -16 -2 0 -2S30 8 30 44Z', ink) + disc(0, -24, 20, ink) + path('M-25 40C-25 12 -14 3 0 3S25 12 25 40Z', white) + disc(0, -24, 15, white)],
  ['bundle package', ink => path('M0 -46L42 -24V24L0 46L-42 24V-24Z', white) + line('M-40 -22L0 -2L40 -22M0 -2V44', ink, 6) + line('M-21 -34L20 -13V4', ink, 5)],
  ['chain together', ink => placed(0, 0, 1, -35, box(-50, -17, 56, 34, 17, white) + box(-38, -6, 32, 12, 6, ink) + box(-6, -17, 56, 34, 17, white) + box(6, -6, 32, 12, 6, ink))],
  ['cut bargain axe', ink => placed(-10, 0, 1.1, 0, line('M20 -42L-26 42', white, 9) + path('M10 -46L34 -33Q42 -30 52 -34Q46 -6 22 16Q22 4 14 -1L-10 -14Z', white) + line('M4 -14L18 -40', ink, 3))],
  ['giftcard', ink => box(-46, -30, 92, 62, 11, white) + path('M-22 -30H-12V32H-22Z', ink) + line('M-17 -4C-42 -22 -36 6 -17 -4C2 -22 8 6 -17 -4', ink, 5) + line('M14 16H34', ink, 6)],
  ['presale clock', ink => disc(0, 0, 42, white) + line('M0 -24V3L17 13', ink, 9)],
  ['surprise', ink => path('M-40 -14H40V42H-40ZM-52 -34L-34 -22H34L52 -34L40 -10H-40Z', white) + line('M-13 8C-13 -8 13 -8 13 6C13 15 0 14 0 23', ink, 7) + disc(0, 33, 4.5, ink)],
  ['halves', ink => placed(-3, 0, 1, -5, path('M-46 -29H10L0 -12L10 2L0 14L6 29H-46V9A9 9 0 0 0 -46 -9Z', white) + line('M-30 -14L-20 0L-10 -14M-20 0V17M-30 3H-10', ink, 6)) + placed(7, 0, 1, 7, path('M46 -29H18L9 -12L19 2L9 14L15 29H46V9A9 9 0 0 1 46 -9Z', white))],
  ['packet', ink => box(-32, -45, 64, 90, 10, white) + line('M-32 -20Q0 8 32 -20', ink, 5) + disc(0, -6, 15, ink) + line('M-6 -13L0 -6L6 -13M0 -6V3M-6 -3H6', white, 3.5)],
  ['invite', ink => path('M-46 40C-46 10 -34 0 -14 0S18 10 18 40Z', white) + disc(-14, -24, 20, white) + disc(28, 18, 24, ink) + line('M28 3V33M13 18H43', white, 9)],
  ['heart', () => path('M0 42C-30 22 -46 4 -46 -14A24 24 0 0 1 0 -24A24 24 0 0 1 46 -14C46 4 30 22 0 42Z', white)],
  ['address', ink => path('M0 48C-24 20 -36 4 -36 -12A36 36 0 0 1 36 -12C36 4 24 20 0 48Z', white) + disc(0, -12, 14, ink)],
]

export function drawNavigation(sheet: Sheet, slug: string): string {
  const { w, h, chance } = sheet
  // Whatever is not a letter from a to z parts the words, digits included: `VIP-2-Shop` becomes
  // `vip` and `shop`.
  const words = slug.toLowerCase().split(/[^a-z]+/)
  const at = signs.findIndex(([names]) => names.split(' ').some(name => words.includes(name)))
  // Without a match `at` is -1, `signs[-1]` is undefined and a picked sign steps in. The colour is
  // then picked as well, since there is no index to derive it from.
  const sign = (signs[at] ?? chance.pick(signs))[1]
  // Neighbours in one grid keep different colours when the sign decides.
  const colour = at < 0 ? chance.pick(colours) : colours[at * 3 % colours.length] ?? colours[0]
  // The sign is drawn twice from the same colour. The lower copy lies 6 units down with its white
  // swapped for a dark shade, and its opacity sits on the group, so overlapping parts do not add
  // up to darker patches. At scale 1.12 a sign reaching 50 from the centre ends at 56, well inside
  // the disc of 98.
  return placed(w / 2, h / 2, 1, 0,
    disc(0, 0, 98, sheet.linear([lit(colour, 0.38), colour, shaded(colour, 0.08)], 55)),
    path('M-98 0A98 98 0 0 1 60 -77C20 -20 -40 20 -98 0Z', sheer(white, 0.16)),
    placed(0, 6, 1.12, 0, `<g opacity=".22">${sign(colour).replaceAll(white, shaded(colour, 0.7))}</g>`),
    placed(0, 0, 1.12, 0, sign(colour)),
  )
}
