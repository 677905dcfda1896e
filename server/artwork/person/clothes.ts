/** Clothes, from the neck down to the elbows. */
import { disc, line, lit, mirrored, path, row, shaded, sheer, type Sheet } from '../sheet'

/**
 * Uses the same coordinates as the face, whose chin is at 39: the neckline starts at y 55, and x 0
 * is the middle of the body.
 */
const body = 'M-13 55C-22 63 -42 65 -56 73C-72 82 -76 112 -80 240H80C76 112 72 82 56 73C42 65 22 63 13 55Q0 66 -13 55Z'
/**
 * Takes markup for one side and adds its reflection across x 0, so a part passed in must not be
 * centred itself.
 */
const pair = (one: string) => one + mirrored(one)
/** Sleeves and folds. */
const seams = (colour: string) => pair(line('M52 112C48 150 50 190 52 240', sheer(shaded(colour, 0.55), 0.4), 1.6))

type Wear = (sheet: Sheet, colour: string, trim: string) => string

const hoodie: Wear = (sheet, colour, trim) => path(body, sheet.body(colour)) + seams(colour)
  + path('M-36 66Q-30 46 -14 52Q0 70 14 52Q30 46 36 66Q26 92 0 96Q-26 92 -36 66Z', sheet.linear([lit(colour, 0.2), shaded(colour, 0.16)]))
  + path('M-17 54Q0 74 17 54Q14 80 0 82Q-14 80 -17 54Z', shaded(colour, 0.45)) + pair(line('M10 88Q12 108 10 126', trim, 2.2) + disc(10, 127, 2, trim))

/**
 * The lapels meet at y 160, below the shirt's tip at 150, and so cover its slanted edges. The tie
 * comes last, over shirt and lapels.
 */
const blazer: Wear = (sheet, colour, trim) => path(body, sheet.body(colour)) + seams(colour)
  + path('M-16 56L0 150L16 56Q0 68 -16 56Z', '#fbf8f4') + pair(path('M13 54L24 62L6 84L1 70Z', '#ffffff') + path('M16 57L38 66L34 104L0 160L6 118Z', sheet.linear([lit(colour, 0.16), shaded(colour, 0.2)])))
  + path('M-3.4 72H3.4L6 118L0 126L-6 118Z', trim)

/**
 * Ignores the trim, which the type allows. The nine ribs stand at x -40 to 40, ten units apart.
 */
const knit: Wear = (sheet, colour) => path(body, sheet.body(colour)) + seams(colour)
  + row(9, i => line(`M${-40 + i * 10} 92V240`, sheer(shaded(colour, 0.5), 0.12), 2.4))
  + path('M-15 40Q0 50 15 40L19 62Q0 76 -19 62Z', sheet.linear([lit(colour, 0.25), shaded(colour, 0.14)])) + line('M-18 58Q0 70 18 58', sheer(shaded(colour, 0.5), 0.35), 1.4)

const jersey: Wear = (sheet, colour, trim) => path(body, sheet.body(colour)) + seams(colour)
  + pair(path('M24 62L42 66C58 72 66 80 70 100L58 96C54 82 44 76 22 72Z', trim)) + path('M-17 56L0 82L17 56L22 60L0 94L-22 60Z', trim)
  + path('M-12 118L0 110L12 118V132L0 142L-12 132Z', lit(trim, 0.25)) + path('M-5 120L6 120L1 126H7L-4 137L-1 128H-6Z', shaded(colour, 0.35))

/**
 * Here the full body is the pale shirt, and two fronts in `colour` leave a gap in the middle. The
 * seams therefore come last: right after the body, as in the other clothes, the fronts would cover
 * them.
 */
const jacket: Wear = (sheet, colour, trim) => path(body, lit(trim, 0.65))
  + path('M-17 56Q0 72 17 56L20 60Q0 80 -20 60Z', lit(trim, 0.4))
  + pair(path('M17 55C26 63 44 66 56 73C72 82 76 112 80 240H24C32 180 30 110 17 55Z', sheet.body(colour)) + path('M13 52L28 60L32 84L22 76Z', shaded(colour, 0.2)) + line('M24 84Q32 150 26 240', sheer('#ffffff', 0.45), 1.4))
  + seams(colour)

/**
 * Under `Chance.pick` the position decides: a draw of 0.5 gives index 2, the knit. Adding or
 * moving an entry would then change the clothes of existing pictures.
 */
export const wardrobe: readonly Wear[] = [hoodie, blazer, knit, jersey, jacket]
