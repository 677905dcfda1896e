/** Cuts of hair around a head whose chin is at 39. */
import { disc, line, lit, mirrored, oval, path, shaded, sheer, within, type Sheet } from '../sheet'

type Hair = (colour: string, sheet: Sheet) => string
/**
 * `back` and `locks` are functions because they paint with gradients of the sheet. `front` stays
 * bare path data, since it is filled, used as a clip and reused by `drawFace` as a shadow.
 */
export interface Cut {
  /** Hangs behind the shoulders. */
  back: Hair
  /** The edge of the hair on the forehead. */
  front: string
  /** Falls over the shoulders. */
  locks?: Hair
}

const none: Hair = () => ''
/**
 * Turns path data into a `Hair`; nothing is painted until the result is called with a colour and
 * sheet. The three stops are all darker than the hair colour, so this hair recedes behind the
 * front.
 */
const falling = (d: string): Hair => (colour, sheet) => path(d, sheet.linear([shaded(colour, 0.18), shaded(colour, 0.34), shaded(colour, 0.22)]))
const pair = (one: string) => one + mirrored(one)

/**
 * The notch from x -20 to 20 below y 60 splits the hair into two falls and leaves the middle free.
 */
const long = falling('M-40 -10C-48 -80 48 -80 40 -10C42 26 56 72 47 138C34 130 22 104 20 60H-20C-22 104 -34 130 -47 138C-56 72 -42 26 -40 -10Z')
const bob = falling('M-43 22C-52 -82 52 -82 43 22Q40 38 22 34H-22Q-40 38 -43 22Z')
const wavy = falling('M-40 -12C-50 -80 50 -80 40 -12C52 6 44 24 53 42C60 62 48 74 52 96C40 104 24 92 20 60H-20C-24 92 -40 104 -52 96C-48 74 -60 62 -53 42C-44 24 -52 6 -40 -12Z')
const tail = falling('M10 -58C44 -82 74 -44 64 10C60 34 54 52 60 76C42 62 36 30 40 2C42 -22 32 -36 14 -40Z')
/**
 * The band is painted after the tail to cover the place where it begins. Its pink is fixed,
 * whatever the hair colour.
 */
const ponytail: Hair = (colour, sheet) => tail(colour, sheet) + oval(21, -56, 6, 8, '#f2b3c0')
/**
 * The disc spans y -85 to -51, while the girls' fronts peak near -58. Painted behind such a front,
 * the bun loses its lowest 7 units and seems to sit on the head.
 */
const bun: Hair = (colour, sheet) => disc(6, -68, 17, sheet.ball(colour)) + line('M-6 -62Q0 -76 14 -76M2 -58Q16 -62 20 -72', sheer(shaded(colour, 0.4), 0.5), 1.4)
const side = falling('M30 -34C62 -50 72 -4 62 34C58 58 64 78 54 104C40 84 40 50 42 22C44 0 36 -14 28 -20Z')
const tails: Hair = (colour, sheet) => pair(side(colour, sheet) + oval(37, -33, 5, 7, '#f2b3c0'))

/**
 * Begins with the plain hair colour, lighter than the hair behind, so the strand stands out
 * against it. It reaches y 112, past the shoulders, where `wisp` stops at 42, just below the chin.
 */
const strand: Hair = (colour, sheet) => pair(
  path('M-39 -14C-44 16 -46 66 -37 112C-27 98 -25 62 -28 30C-30 14 -32 2 -31 -12Z', sheet.linear([colour, shaded(colour, 0.16), lit(colour, 0.08)]))
  + line('M-36 6C-38 40 -38 70 -34 98', sheer(shaded(colour, 0.45), 0.45), 1.2),
)
const wisp: Hair = (colour, sheet) => pair(path('M-39 -14C-42 6 -42 26 -35 42C-30 32 -30 16 -31 -6Z', sheet.linear([colour, shaded(colour, 0.16)])))

/**
 * A front is a closed shape: an arch over the crown, then the hairline back across the forehead.
 * The arch peaks near y -58 and the girl's head near -45, which gives the hair about 13 units of
 * height.
 */
const airy = 'M-40 12C-50 -82 50 -82 40 12C38 0 35 -9 31 -15C30 -9 28 -6 25 -4C25 -10 23 -16 20 -20C18 -11 14 -6 9 -4C10 -10 9 -16 6 -21C3 -11 -2 -6 -8 -4C-7 -10 -8 -16 -10 -20C-13 -11 -18 -6 -24 -4C-25 -10 -28 -14 -31 -16C-35 -8 -38 0 -40 12Z'
const curtain = 'M-40 14C-50 -82 50 -82 40 14C39 4 37 -2 34 -5C21 -10 9 -24 3 -45C-7 -25 -21 -10 -34 -5C-37 -2 -39 4 -40 14Z'
const aside = 'M-40 14C-50 -82 50 -82 40 14C39 2 37 -6 33 -11C18 -12 0 -24 -11 -43C-14 -26 -23 -11 -34 -4C-37 0 -39 6 -40 14Z'

/**
 * The boys' fronts end at y 2 or 0, higher than the girls' at 12 or 14, and fit the slightly wider
 * head.
 */
const textured = 'M-37 2C-48 -42 -38 -62 -20 -65C-8 -77 24 -74 33 -58C46 -50 45 -22 37 2C37 -8 36 -14 33 -19C32 -14 30 -10 27 -8C27 -14 25 -19 22 -23C20 -15 17 -11 12 -8C12 -15 10 -20 7 -25C4 -16 0 -12 -5 -10C-5 -16 -6 -21 -9 -25C-12 -17 -16 -12 -21 -9C-21 -14 -23 -18 -25 -21C-27 -15 -29 -12 -32 -10C-35 -8 -36 -4 -37 2Z'
const divided = 'M-37 0C-49 -46 -32 -71 -2 -67C30 -74 49 -46 37 0C37 -8 36 -13 33 -17C23 -17 12 -28 5 -46C-6 -30 -17 -18 -31 -14C-35 -11 -36 -6 -37 0Z'
const brushed = 'M-36 2C-45 -34 -42 -58 -22 -66C-4 -82 34 -76 40 -50C44 -34 41 -14 36 2C37 -8 35 -16 30 -22C18 -18 0 -22 -12 -33C-17 -28 -24 -21 -29 -14C-33 -9 -35 -4 -36 2Z'

/**
 * An entry is a whole combination, so a back listed with two fronts is twice as likely under an
 * even pick. Cuts with the bob have no `locks`, and callers must allow for that. The boys name
 * `none` because `back` is required.
 */
export const cuts: Record<'girl' | 'boy', readonly Cut[]> = {
  girl: [
    { back: long, front: airy, locks: strand }, { back: long, front: curtain, locks: strand }, { back: wavy, front: aside, locks: wisp },
    { back: wavy, front: curtain, locks: wisp }, { back: bob, front: airy }, { back: bob, front: aside },
    { back: ponytail, front: airy, locks: wisp }, { back: ponytail, front: curtain, locks: wisp }, { back: bun, front: curtain, locks: wisp },
    { back: tails, front: airy, locks: wisp },
  ],
  boy: [{ back: none, front: textured }, { back: none, front: divided }, { back: none, front: brushed }],
}

/** The hair on the forehead, with the light on it. */
export const drawFront = (front: string, colour: string, sheet: Sheet) =>
  path(front, sheet.linear([lit(colour, 0.2), colour, shaded(colour, 0.14)], 70)) + within(sheet.clip(path(front, '#000')),
    path('M-37 -34Q0 -60 37 -34L36 -29Q29 -38 24 -34Q17 -44 9 -38Q2 -47 -6 -39Q-13 -45 -21 -35Q-28 -40 -36 -28Z', sheer(lit(colour, 0.6), 0.26)),
    line('M-6 -62C-22 -50 -30 -34 -33 -14M6 -64C26 -52 33 -32 34 -12M0 -62C-6 -48 -8 -36 -9 -22M4 -60C14 -46 18 -36 20 -22', sheer(shaded(colour, 0.5), 0.35), 1.1))
