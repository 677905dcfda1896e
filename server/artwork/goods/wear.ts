/** Things to wear and carry. */
import {
  box, dashes, disc, line, lit, mirrored, oval, path, placed, row, shaded, shadow, sheer,
} from '../sheet'
import type { Motif } from './tone'

/**
 * Later SVG shapes cover earlier ones, so the parts run from back to front. The side pockets start
 * at x 40 and the body ends at 50, which hides 10 units of each. `s.body` returns a reference to a
 * gradient kept in the sheet, so the markup needs that same sheet's `finish`.
 */
export const backpack: Motif = (s, { main, second, dark, pale }) => [
  shadow(s, 0, 77, 62, 9),
  line('M-14 -66C-14 -86 14 -86 14 -66', dark, 6),
  box(-62, 6, 22, 58, 10, s.body(shaded(main, 0.2))), box(40, 6, 22, 58, 10, s.body(shaded(main, 0.2))),
  path('M-50 -20C-50 -84 50 -84 50 -20V60Q50 78 32 78H-32Q-50 78 -50 60Z', s.body(main)),
  line('M-40 -8C-40 -66 40 -66 40 -8', sheer(dark, 0.55), 2.5),
  box(-37, 14, 74, 54, 12, s.body(lit(main, 0.12))), line('M-30 27H30', sheer(dark, 0.6), 2.5), line('M24 27V38', second, 4),
  box(-18, -34, 36, 20, 5, s.body(second)), disc(0, -24, 5, pale),
  line('M-42 -22C-40 -46 -30 -60 -18 -65', sheer('#ffffff', 0.45), 3),
].join('')

export const sneakers: Motif = (s, { main, second, pale, dark }) => {
  // Upper and toe follow `colour`, so the two shoes can differ in shade. The sole is painted after
  // the upper to cover its straight lower edge at y 36.
  const shoe = (colour: string) => [
    path('M-72 30V-26Q-62 -18 -44 -22Q-38 -34 -26 -32C-10 -4 12 4 44 10C66 14 74 24 74 36Z', s.body(colour)),
    path('M-72 30V-26Q-64 -19 -54 -20Q-46 10 -38 34H-72Z', s.body(second)),
    path('M40 10C66 14 74 24 74 36H34Q30 20 40 10Z', s.body(lit(colour, 0.3))),
    path('M-30 22Q4 28 22 8L30 14Q10 38 -28 32Z', pale),
    row(4, i => line(`M${-18 + i * 12} ${-16 + i * 7}L${-28 + i * 12} ${-4 + i * 6}`, pale, 3.5)),
    path('M-76 28Q0 40 76 32Q82 52 68 52H-66Q-80 52 -76 28Z', s.linear([lit(pale, 0.5), shaded(pale, 0.18)])),
    dashes('M-68 51H68', dark, 4, '7 3'),
  ].join('')
  // The darker shoe goes first, to lie behind. The front sole ends at 52 * 0.96 + 26, about 76,
  // the height of the shadow: scale and offset must change together.
  return [
    shadow(s, 0, 76, 86, 9),
    placed(16, 0, 0.82, -14, shoe(shaded(main, 0.15))), placed(-6, 26, 0.96, 0, shoe(main)),
  ].join('')
}

export const hoodie: Motif = (s, { main, second, pale }) => {
  // Arm and cuff form one string, so that `mirrored` can copy both. The copy fits because the
  // garment is centred on x 0.
  const sleeve = path('M-40 -44Q-64 -36 -70 -6L-80 48Q-72 56 -58 54L-46 8Z', s.body(shaded(main, 0.08)))
    + path('M-80 46Q-70 56 -58 53L-60 64Q-74 64 -82 57Z', second)
  return [
    shadow(s, 0, 78, 60, 7, 0.3),
    sleeve, mirrored(sleeve),
    path('M-42 -46Q0 -58 42 -46L50 66Q0 76 -50 66Z', s.body(main)),
    path('M-50 62Q0 72 50 62L49 74Q0 84 -49 74Z', second),
    path('M-30 -42C-40 -86 40 -86 30 -42Q20 -22 0 -20Q-20 -22 -30 -42Z', s.body(lit(main, 0.1))),
    path('M-20 -44C-24 -72 24 -72 20 -44Q12 -30 0 -28Q-12 -30 -20 -44Z', shaded(main, 0.5)),
    line('M-10 -26V4M10 -26V0', pale, 2.8), disc(0, 14, 11, s.ball(second)),
    path('M-28 56L-22 32H22L28 56Z', s.body(shaded(main, 0.12))), line('M-28 56L-22 32M22 32L28 56', sheer(pale, 0.5), 1.5),
  ].join('')
}

/**
 * The brim comes after the crown and its seams, and hides their lower ends.
 */
export const cap: Motif = (s, { main, second }) => [
  shadow(s, 6, 64, 80, 9),
  path('M-58 34C-66 -44 56 -60 60 30Q0 50 -58 34Z', s.body(main)),
  line('M0 -34Q-26 -10 -24 40M0 -34Q30 -14 34 36', sheer('#1d1440', 0.2), 2),
  disc(1, -34, 6, second), oval(4, 6, 16, 14, s.ball(second)),
  path('M-56 30Q0 44 58 26C92 34 88 56 60 58Q-10 66 -56 30Z', s.body(second)), line('M-40 36Q10 54 74 44', sheer('#ffffff', 0.4), 2),
].join('')

/**
 * Both strap halves share one path, so a single gradient spans them and the bright streak lines
 * up. The coloured arc runs clockwise from the top to (-25, 8), about 252 of 360 degrees, over a
 * faint full ring.
 */
export const watch: Motif = (s, { main, second, dark, pale }) => [
  shadow(s, 0, 78, 44, 7),
  path('M-22 -80H22L27 -34H-27ZM-27 34H27L22 78H-22Z', s.tube(main)),
  dashes('M0 46V74', shaded(main, 0.5), 5, '4 6'),
  box(-41, -43, 82, 86, 24, s.body('#c9cfdd')), box(41, -10, 7, 20, 3, '#a5acbd'), box(-36, -38, 72, 76, 19, dark),
  disc(0, 0, 26, 'none', { stroke: sheer(second, 0.3), 'stroke-width': 6 }),
  line('M0 -26A26 26 0 1 1 -25 8', second, 6), line('M0 0V-14M0 0L10 5', pale, 3.5), disc(0, 0, 3, second),
].join('')

/**
 * The panels repeat the canopy's hem points (-78, -50, -18, 18, 50, 78 at y 4) and its curves.
 * Move a point in both paths, or the first colour shows along the hem. Two of the five scallops
 * keep `main`.
 */
export const umbrella: Motif = (s, { main, second, dark }) => [
  shadow(s, 0, 77, 66, 7, 0.35),
  line('M0 -66V58C0 82 26 80 26 62', s.body('#a9754c'), 6),
  path('M-78 4C-74 -84 74 -84 78 4Q64 -10 50 4Q36 -10 18 4Q0 -10 -18 4Q-36 -10 -50 4Q-64 -10 -78 4Z', s.body(main)),
  path('M0 -64C-18 -50 -22 -20 -18 4Q0 -10 18 4C22 -20 18 -50 0 -64ZM0 -64C-44 -56 -74 -30 -78 4Q-64 -10 -50 4C-48 -26 -30 -52 0 -64ZM0 -64C44 -56 74 -30 78 4Q64 -10 50 4C48 -26 30 -52 0 -64Z', s.body(second)),
  line('M0 -64V-76', dark, 4),
].join('')
