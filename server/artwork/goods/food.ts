/** Things to eat and drink, and things in bottles. */
import {
  box, disc, line, lit, oval, path, placed, row, shaded, shadow, sheer,
} from '../sheet'
import type { Motif } from './tone'

/**
 * The stalk end sits at 0,0 and the tip at -38, so a turn given to placed swings the leaf about
 * its stalk. Both the tea tin and the fruit rely on that.
 */
const leaf = 'M0 0C-12 -10 -10 -28 0 -38C10 -28 12 -10 0 0Z'

/**
 * Parts are joined in painting order, and later ones cover earlier ones. The tin runs from -52 to
 * 26, so its middle is -13 and the lid and leaves are set about that x; move them together. The
 * cup starts at 24, two units over the tin's edge, and so has to come after it to stand in front.
 */
export const teaTin: Motif = (s, { main, second, pale }) => [
  shadow(s, 6, 77, 70, 9),
  path('M-52 -46V64C-52 80 26 80 26 64V-46Z', s.tube(main)),
  path('M-52 -12V38C-52 50 26 50 26 38V-12C26 -2 -52 -2 -52 -12Z', s.tube(pale)),
  path('M-54 -62V-42C-54 -32 28 -32 28 -42V-62Z', s.tube(second)),
  oval(-13, -62, 41, 9, lit(second, 0.4)), oval(-13, -62, 12, 3, second),
  placed(-13, 34, 0.75, -34, path(leaf, s.body('#6aa56b'))), placed(-13, 34, 0.85, 26, path(leaf, s.body('#4d8f61'))),
  path('M24 46H74C74 66 66 76 49 76S24 66 24 46Z', s.body(pale)),
  line('M73 52C86 50 84 68 69 66', pale, 4), oval(49, 46, 25, 6, lit(pale, 0.5)), oval(49, 47, 21, 4.4, '#c98a3e'),
  line('M42 34C37 26 47 22 42 12M54 34C49 26 59 22 54 14', sheer('#ffffff', 0.8), 3),
].join('')

export const snacks: Motif = (s, { main, second, pale }) => {
  // The darker oval is the same size but 2 lower, so a thin rim of it shows as the chip's
  // thickness. It turns with the chip.
  const chip = (x: number, y: number, turn: number) => placed(x, y, 1, turn,
    oval(0, 2, 19, 12, '#b9752c'), oval(0, 0, 19, 12, s.ball('#f4b850')), line('M-11 1Q0 -6 11 1', sheer('#fff2cc', 0.8), 2))
  // Two chips belong to the label and are painted before the long highlight; the last two lie on
  // the ground and come last, in front of the bag's lower corners.
  return [
    shadow(s, 0, 77, 70, 9),
    path('M-46 -74L46 -74Q40 -40 47 0Q52 46 44 78H-44Q-52 46 -47 0Q-40 -40 -46 -74Z', s.body(main)),
    path('M-44 -64Q0 -58 44 -64L46 -76H-46ZM-46 70Q0 64 46 70L44 80H-44Z', shaded(main, 0.25)),
    row(13, i => line(`M${-42 + i * 7} -74V-66`, sheer('#ffffff', 0.3), 1.2)),
    oval(0, 4, 35, 32, s.body(pale)), oval(0, 4, 29, 26, second),
    chip(-8, -2, -20), chip(9, 12, 14),
    path('M-38 -58Q-32 -20 -38 20Q-42 48 -37 66Q-30 40 -30 0Q-28 -30 -38 -58Z', sheer('#ffffff', 0.35)),
    chip(54, 66, -10), chip(-56, 68, 18),
  ].join('')
}

/**
 * The chopsticks come before the bowl because their lower ends, at y -20 and -16, have to vanish
 * under the soup, whose ovals reach up to about -26. Noodles, egg and greens follow the soup for
 * the opposite reason.
 */
export const noodles: Motif = (s, { main, second, pale }) => [
  shadow(s, 0, 77, 56, 8),
  line('M14 -20L66 -78M24 -16L78 -68', s.body('#9c5a3c'), 4.5),
  path('M-72 -10H72C70 40 40 70 24 72H-24C-40 70 -70 40 -72 -10Z', s.body(main)),
  path('M-66 14Q0 36 66 14L62 25Q0 46 -62 25Z', second), box(-24, 70, 48, 8, 3, shaded(main, 0.3)),
  oval(0, -10, 72, 20, lit(main, 0.5)), oval(0, -9, 66, 17, '#c9692f'),
  row(5, i => line(`M${-50 + i * 5} ${-10 + i * 3}C${-30 + i * 6} ${-28 + i * 4} ${-8 + i * 6} ${10 - i * 2} ${26 + i * 4} ${-12 + i * 2}`, i % 2 ? '#ffe3a0' : '#f8cf78', 4)),
  placed(-26, -16, 1, -12, oval(0, 0, 17, 11, pale), oval(0, -1, 9, 6, s.ball('#ffa726'))),
  placed(26, -14, 1, 10, oval(0, 0, 15, 8, s.ball('#e58a78')), line('M-9 1Q0 -4 9 1', '#ffd9cc', 2)),
  ...[[0, -20], [10, -2], [-8, -1], [46, -8], [-48, -6]].map(([x = 0, y = 0]) => disc(x, y, 2.6, '#6fb05f')),
  line('M-18 -38C-26 -50 -10 -56 -18 -70M2 -38C-6 -50 10 -56 2 -72', sheer('#ffffff', 0.75), 4),
].join('')

/**
 * The tone is not taken here, so a colour word in the name does not reach the fruit; its colours
 * come from the pairs below.
 */
export const fruit: Motif = s => {
  const kinds = [['#e8483f', '#5a9a50'], ['#f59a2e', '#4c8f57'], ['#b5d04a', '#4c8f57'], ['#f2707f', '#5a9a50']] as const
  // Picked once per picture, outside round, so that the three fruits match.
  const [colour, green] = s.chance.pick(kinds)
  // Everything is measured from centre and radius. For 2, -22, 33 the top is at -55: the stem
  // starts 4 inside it, at -51, and ends at 7, -63.
  const round = (x: number, y: number, r: number) => [
    disc(x, y, r, s.ball(colour)), oval(x - r * 0.38, y - r * 0.42, r * 0.2, r * 0.12, sheer('#ffffff', 0.65)),
    line(`M${x} ${y - r + 4}Q${x + 1} ${y - r - 4} ${x + 5} ${y - r - 8}`, '#7a5236', 3),
    placed(x + 3, y - r - 2, 0.55, 62, path(leaf, s.body(green))),
  ].join('')
  // The outer fruits reach down to 39 and 38 while the basket's rim starts at 20, so the basket
  // must be painted after them to hold them.
  return [
    shadow(s, 0, 77, 80, 9),
    round(2, -22, 33), round(-40, 8, 31), round(42, 6, 32),
    path('M-76 26H76L64 72Q62 78 54 78H-54Q-62 78 -64 72Z', s.body('#c98d58')),
    row(3, i => line(`M${-71 + i * 4} ${38 + i * 13}H${71 - i * 4}`, sheer('#7a4a2a', 0.45), 2.5)),
    box(-80, 20, 160, 11, 5, s.body('#dba671')),
  ].join('')
}

/**
 * Drawn for creams and lotions; the word "bottle" in a name leads to the thermos instead. Bottle
 * and jar both end at 78, so they share one floor.
 */
export const bottle: Motif = (s, { main, second, pale, dark }) => [
  shadow(s, 6, 77, 64, 8),
  box(-46, -26, 62, 104, 14, s.tube(main)), box(-24, -44, 18, 20, 3, s.tube(second)),
  path('M-32 -62Q-32 -70 -24 -70H12Q20 -70 20 -62V-56H6V-42H-32Z', s.body(second)),
  box(-36, 4, 42, 46, 3, sheer(pale, 0.92)), disc(-15, 21, 8, s.ball(second)), line('M-25 38H-5M-21 44H-9', sheer(dark, 0.5), 2),
  box(24, 34, 46, 44, 9, s.tube(lit(main, 0.4))), box(22, 24, 50, 18, 5, s.tube(second)), line('M36 60H58', sheer(dark, 0.35), 2.5),
].join('')

export const drink: Motif = (s, { main, second, pale }) => {
  const can = (x: number, colour: string, band: string) => placed(x, 0, 1, 0,
    path('M-30 -54L-25 -64H25L30 -54V62L24 76H-24L-30 62Z', s.tube(colour)),
    path('M-30 30C-10 -10 8 40 30 -20V46C8 70 -10 34 -30 62Z', band),
    disc(-4, -22, 12, sheer(pale, 0.85)), oval(0, -64, 25, 5, '#e4e8f0'), oval(0, -64, 20, 3.4, '#b3bac8'),
    line('M-21 -48V58', sheer('#ffffff', 0.5), 3.5))
  // The rear can goes first, as the two overlap between x 0 and 6. Swapping the colours keeps them
  // apart there.
  return [shadow(s, 4, 76, 68, 9), can(30, second, main), can(-24, main, second)].join('')
}

/**
 * The lower band has square ends and the body's full width, so it must stay above y 66, where the
 * body's corners begin to round.
 */
export const thermos: Motif = (s, { main, second, dark }) => [
  shadow(s, 0, 77, 40, 7),
  path('M-27 -34Q-27 -44 -18 -48H18Q27 -44 27 -34V66Q27 78 15 78H-15Q-27 78 -27 66Z', s.tube(main)),
  box(-20, -76, 40, 30, 7, s.tube(second)), line('M18 -68C38 -68 38 -50 18 -50', s.body(dark), 5),
  box(-27, 50, 54, 10, 0, s.tube(second)), path('M0 26C-16 14 -14 0 -5 2Q-1 3 0 7Q1 3 5 2C14 0 16 14 0 26Z', lit(main, 0.75)),
].join('')

export const biscuits: Motif = (s, { main, second, pale }) => {
  const biscuit = (x: number, y: number) => disc(x, y + 2, 21, '#9c6230') + disc(x, y, 21, s.ball('#e2a55c'))
    + [[-8, -6], [6, -9], [9, 5], [-4, 8], [0, -1]].map(([dx = 0, dy = 0]) => disc(x + dx, y + dy, 3, '#5b3420')).join('')
  // The outer biscuits end at 15, exactly where the tin's rim ends, so the tin and rim painted
  // after them hide their lower parts. Raising those biscuits would show them floating.
  return [
    shadow(s, 0, 77, 80, 8),
    biscuit(-36, -8), biscuit(0, -18), biscuit(37, -8),
    path('M-68 6H68V62Q68 78 52 78H-52Q-68 78 -68 62Z', s.tube(main)), oval(0, 42, 30, 22, pale), biscuit(0, 42),
    box(-72, 0, 144, 15, 6, s.tube(second)),
  ].join('')
}
