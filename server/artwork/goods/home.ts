/** Things for a room, and presents. */
import {
  box, dashes, disc, facet, line, lit, mirrored, oval, path, placed, row, shaded, shadow, sheer,
} from '../sheet'
import type { Motif } from './tone'

/**
 * Made once on loading, since it needs no gradient from a sheet. It starts at -46, just above the
 * mug's rim, whose oval tops out at -44.
 */
const steam = line('M-12 -46C-20 -58 -4 -62 -12 -76M8 -46C0 -58 16 -62 8 -78', sheer('#ffffff', 0.75), 4)

/**
 * The handle is two strokes, a wide dark one under a narrower bright one, which gives it a shaded
 * edge. Both start inside the body's right side at 46, so the body has to follow them to hide
 * their ends.
 */
export const mug: Motif = (s, { main, second, pale }) => [
  shadow(s, 4, 76, 58, 9),
  line('M38 -8C76 -14 76 48 34 44', shaded(main, 0.25), 12),
  line('M38 -10C73 -15 73 44 34 41', s.body(main), 9),
  path('M-46 -32H46V50C46 72 32 78 0 78S-46 72 -46 50Z', s.tube(main)),
  oval(0, -32, 46, 12, lit(main, 0.45)),
  oval(0, -31, 41, 9.5, '#4a2a22'),
  oval(-2, -29, 34, 7, '#8a5238'), oval(-6, -30, 14, 3.2, '#e9c9a0'),
  path('M0 44C-26 26 -22 6 -8 8Q-2 9 0 16Q2 9 8 8C22 6 26 26 0 44Z', s.body(second)),
  line('M-36 -14V40', sheer(pale, 0.5), 4),
  steam,
].join('')

/**
 * The pool and cone of light are painted before the base, arm and shade, so the glow does not wash
 * over them. The two joint discs repeat the arm's corner points 46, 4 and 4, -46; if the arm is
 * bent differently they must move too.
 */
export const lamp: Motif = (s, { main, second, dark }) => [
  oval(-14, 62, 66, 16, s.radial([sheer('#ffe9a8', 0.9), sheer('#ffe9a8', 0)])),
  shadow(s, 26, 77, 40, 7),
  path('M-44 -30L-72 66H40L0 -42Z', s.linear([sheer('#fff0b8', 0.75), sheer('#fff0b8', 0)])),
  box(0, 68, 56, 9, 4.5, s.body(main)),
  line('M28 68L46 4L4 -46', s.body(lit(dark, 0.3)), 5.5),
  disc(46, 4, 6, second), disc(4, -46, 5, second),
  placed(-10, -48, 1, -24,
    oval(-1, 18, 32, 8, '#fff6cf'),
    path('M-14 -24Q0 -32 14 -24L32 18Q0 8 -32 18Z', s.body(main)),
    line('M-12 -20L-25 10', sheer('#ffffff', 0.45), 3),
  ),
].join('')

/**
 * The top of the desk is at -4, and what stands on it is fitted to that height. The screen ends at
 * -16, where its foot starts, and the foot ends at -4. The pot ends there as well, and the books
 * stack up from it at -9, -14 and -19, each 5 high.
 */
export const desk: Motif = (s, { main, second, dark, pale }) => [
  shadow(s, 0, 78, 84, 7),
  line('M-66 6L-72 76M66 6L72 76M-46 6V70M46 6V70', s.body('#a9754c'), 6),
  box(10, 6, 56, 34, 3, s.body(pale)), line('M30 23H46', second, 4),
  box(-82, -4, 164, 11, 4, s.body('#d39a66')),
  box(-42, -58, 68, 42, 4, s.body(dark)), box(-39, -55, 62, 36, 2, s.linear([lit(main, 0.4), main], 60)),
  path('M-39 -19V-30L-20 -44L0 -26L23 -36V-19Z', shaded(main, 0.5)),
  path('M-12 -16H-4L0 -4H-16Z', dark),
  path('M44 -22H64L61 -4H47Z', s.body(second)),
  ...[-30, 0, 30].map(turn => placed(54, -22, 1, turn, path('M0 0C-9 -12 -5 -24 0 -30C5 -24 9 -12 0 0Z', s.body('#5da37c')))),
  box(-72, -14, 20, 5, 1, second), box(-70, -19, 18, 5, 1, pale), box(-73, -9, 22, 5, 1, main),
].join('')

/**
 * Leaves run from the outermost angle to the innermost, so the upright ones lie in front. They all
 * turn about 0, 20, which the pot's rim then covers. Sizes go round in threes and greens in twos,
 * so the leaves of a pair differ. The last leaf, scaled 1.16 and turned 16, has its tip near -78,
 * just inside the upper limit.
 */
export const plant: Motif = (s, { main, second }) => [
  shadow(s, 0, 77, 42, 8),
  ...[-62, 62, -38, 38, -14, 16].map((turn, i) => placed(0, 20, 1 + (i % 3) * 0.08, turn,
    path('M0 6C-26 -22 -22 -66 0 -88C22 -66 26 -22 0 6Z', s.body(i % 2 ? '#4f9a78' : '#3b8469')),
    line('M0 0V-74', sheer('#d9f2dc', 0.5), 1.8),
  )),
  path('M-34 12H34L27 66Q26 78 14 78H-14Q-26 78 -27 66Z', s.tube(main)),
  box(-38, 6, 76, 14, 5, s.tube(lit(main, 0.15))),
  dashes('M-30 42H30', second, 5, '7 5'),
].join('')

/**
 * The glow lies behind everything and is centred at -52, within the flame. The wick ends at -28,
 * where the flame begins.
 */
export const candle: Motif = (s, { main, second, pale }) => [
  disc(0, -52, 52, s.radial([sheer('#fff0b0', 0.85), sheer('#fff0b0', 0)])),
  shadow(s, 0, 77, 50, 8),
  box(-42, -20, 84, 98, 12, s.tube(main)),
  oval(0, -18, 42, 9, lit(main, 0.5)), oval(0, -17, 37, 7, '#fff1d8'),
  line('M0 -18V-28', '#4a3430', 2.5),
  path('M0 -62C14 -44 12 -28 0 -28S-14 -44 0 -62Z', s.linear(['#ffb84d', '#ffe9a0'])),
  box(-26, 14, 52, 40, 4, pale), disc(0, 30, 9, s.ball(second)), line('M-12 46H12', second, 2.5),
].join('')

export const book: Motif = (s, { main, second, dark, pale }) => {
  // One lying book, with shift as its middle x. The pages run flush to the right edge, and the
  // spine is painted again last to cover their left end: for a width of 136 the pages start at -58
  // and the spine covers -68 to -55.
  const volume = (y: number, wide: number, shift: number, colour: string) => [
    box(shift - wide / 2, y, wide, 24, 4, s.body(colour)),
    box(shift - wide / 2 + 10, y + 4, wide - 10, 16, 2, pale),
    row(3, i => line(`M${shift - wide / 2 + 12} ${y + 8 + i * 4}H${shift + wide / 2 - 2}`, shaded(pale, 0.15), 0.8)),
    box(shift - wide / 2, y, 13, 24, 4, s.body(colour)),
  ].join('')
  // Volumes are 24 high and start at 54, 30 and 6, so each rests on the one before and the lowest
  // ends at 78. The tilted book comes last, with its foot in front of the pile.
  return [
    shadow(s, 0, 77, 76, 8),
    volume(54, 136, 0, main), volume(30, 118, 5, second), volume(6, 126, -3, dark),
    placed(2, -30, 1, -10,
      box(-34, -44, 68, 84, 4, shaded(main, 0.4)), box(-36, -46, 66, 84, 4, s.body(main)),
      box(-36, -46, 9, 84, 3, shaded(main, 0.2)), disc(2, -14, 17, s.ball(second)), line('M-12 16H18M-6 24H12', pale, 3),
    ),
  ].join('')
}

export const plush: Motif = (s, { main, second, dark, pale }, words) => {
  const kinds = ['bear', 'rabbit', 'cat']
  // The order of kinds decides, not the order in the name: "cat-bear" gives a bear. Names such as
  // "doll" or "pillow" hold none of the three, and chance chooses.
  const kind = kinds.find(kind => words.includes(kind)) ?? s.chance.pick(kinds)
  // A left ear for each kind; its mirror image makes the right one. A kind added above without an
  // entry here would be drawn earless, because of the empty fallback.
  const ear = {
    bear: disc(-33, -60, 15, s.ball(main)) + disc(-33, -59, 8, second),
    rabbit: placed(-20, -58, 1, -14, oval(0, -12, 11, 30, s.ball(main)), oval(0, -10, 5.5, 21, second)),
    cat: path('M-46 -40Q-48 -76 -40 -76Q-28 -72 -16 -60Z', s.body(main)) + path('M-40 -48Q-42 -68 -38 -67Q-32 -64 -26 -58Z', second),
  }[kind] ?? ''
  const limbs = placed(-38, 24, 1, 30, oval(0, 0, 12, 23, s.ball(main))) + oval(-27, 65, 20, 14, s.ball(main)) + oval(-29, 66, 9, 7, second)
  // The ears go behind the head and the head over the body. The bow at 15 covers the chin, which
  // ends at 16. The glints in the eyes are both shifted 1.5 to the right rather than mirrored, so
  // the light comes from one side.
  return [
    shadow(s, 0, 77, 60, 9),
    ear, mirrored(ear),
    oval(0, 38, 39, 40, s.ball(main)), oval(0, 44, 23, 25, lit(main, 0.5)),
    limbs, mirrored(limbs),
    oval(0, -26, 49, 42, s.ball(main)),
    oval(0, -13, 18, 13, lit(main, 0.6)),
    disc(-21, -28, 5, dark), disc(21, -28, 5, dark), disc(-19.5, -30, 1.8, '#ffffff'), disc(22.5, -30, 1.8, '#ffffff'),
    oval(0, -19, 5, 3.6, dark), line('M-6 -10Q-3 -7 0 -11Q3 -7 6 -10', dark, 1.8),
    oval(-32, -16, 8, 5, sheer('#ff7f7f', 0.4)), oval(32, -16, 8, 5, sheer('#ff7f7f', 0.4)),
    path('M0 15L-20 6V26ZM0 15L20 6V26Z', s.body(second)), disc(0, 15, 5, pale),
  ].join('')
}

export const figurine: Motif = (s, { main, second, dark, pale }) => {
  const boot = path('M-18 34H-3V64H-22Q-22 54 -18 52Z', s.body(dark))
  // The cape is behind the boots and body, the hair over the head, and the eyes over both. The
  // hand at 44, -6 is painted after the staff, whose middle is also x 44, so it seems to grip it.
  return [
    shadow(s, 0, 78, 58, 8),
    oval(0, 72, 50, 9, shaded(dark, 0.3)), oval(0, 66, 50, 9, s.body(lit(dark, 0.2))), oval(0, 65, 41, 6, second),
    path('M-16 -8C-44 20 -56 44 -50 60Q-20 48 0 56Q22 46 46 56C52 30 34 10 16 -8Z', s.body(second)),
    boot, mirrored(boot),
    path('M-20 -8H20L24 38Q0 46 -24 38Z', s.body(main)), box(-23, 20, 46, 7, 2, pale), disc(0, 23.5, 5, second),
    line('M-18 0L-34 18L-24 28', s.body(main), 10), line('M18 0L42 -6', s.body(main), 10),
    box(42, -70, 4, 104, 2, s.tube('#c3c9d8')), path('M44 -86L52 -66L44 -56L36 -66Z', s.body(lit(second, 0.3))), disc(44, -6, 6, '#ffdcc0'),
    disc(0, -38, 33, s.ball('#ffdcc0')),
    path('M-35 -32C-40 -84 40 -84 35 -32C30 -48 22 -54 12 -56Q-4 -42 -26 -46Q-32 -42 -35 -32Z', s.body(shaded(second, 0.4))),
    oval(-12, -32, 4, 6, dark), oval(12, -32, 4, 6, dark), disc(-11, -34, 1.6, '#ffffff'), disc(13, -34, 1.6, '#ffffff'),
    line('M-4 -19Q0 -16 4 -19', '#b8645a', 2),
  ].join('')
}

/**
 * The second half of the bow is the first flipped about x 0, so the box must stay centred there.
 * The dark strip starts at -6, right where the lid ends, and reads as the lid's shadow on both
 * paper and ribbon.
 */
export const present: Motif = (s, { main, second }) => [
  shadow(s, 0, 77, 66, 9),
  box(-54, -12, 108, 90, 5, s.body(main)), box(-11, -12, 22, 90, 0, s.body(second)),
  box(-62, -34, 124, 28, 5, s.body(lit(main, 0.12))), box(-11, -34, 22, 28, 0, s.body(lit(second, 0.15))),
  path('M-54 -6H54V2H-54Z', sheer('#1d1440', 0.18)),
  ...[1, -1].map(side => `<g transform="scale(${side} 1)">`
    + path('M0 -36C10 -66 48 -82 54 -62C58 -46 30 -36 0 -36Z', s.body(second))
    + path('M10 -40C20 -56 40 -64 43 -57C45 -49 28 -42 10 -40Z', shaded(second, 0.3)) + '</g>'),
  disc(0, -38, 9, s.ball(second)),
].join('')

export const trophy: Motif = (s, { main, dark }) => {
  // The metal keeps this colour whatever the tone, so a colour word in the name paints just the
  // plate on the plinth.
  const gold = '#f2b63c'
  return [
    shadow(s, 0, 77, 46, 8),
    line('M-34 -56C-72 -58 -62 -6 -22 -4M34 -56C72 -58 62 -6 22 -4', s.body(shaded(gold, 0.1)), 8),
    path('M-38 -68H38C40 -18 24 10 0 12C-24 10 -40 -18 -38 -68Z', s.tube(gold)),
    oval(0, -68, 38, 7, lit(gold, 0.6)), oval(0, -67, 33, 5, shaded(gold, 0.35)),
    path('M-6 10H6L12 44H-12Z', s.tube(gold)),
    box(-28, 40, 56, 10, 3, s.tube(gold)), box(-36, 50, 72, 28, 4, s.body(dark)), box(-18, 57, 36, 13, 2, s.body(main)),
    facet(Array.from({ length: 10 }, (_, i) => {
      // Ten points, 36 degrees apart, take radius 16 and 7 by turns, which makes a five-pointed
      // star. With i = 0 the point is 0, -48, straight up, since y grows downwards and the cosine
      // is subtracted; i = 1 gives about 4.1, -37.7.
      const r = i % 2 ? 7 : 16
      return [r * Math.sin(i * Math.PI / 5), -32 - r * Math.cos(i * Math.PI / 5)] as const
    }), lit(gold, 0.65)),
  ].join('')
}

export const card: Motif = (s, { main, second, dark, pale }) => {
  // The darker copy lies 3 lower and shows as the card's edge. The wave on the front card repeats
  // this box's bottom at 41 and its corner radius of 10, so a change of size here must be made
  // there too.
  const face = (colour: string) => box(-66, -40, 132, 84, 10, shaded(colour, 0.35)) + box(-66, -43, 132, 84, 10, s.body(colour))
  return [
    shadow(s, 0, 70, 76, 9, 0.4),
    placed(6, -12, 1, 12, face(second), disc(40, -18, 12, sheer(pale, 0.6))),
    placed(-2, 12, 1, -8, face(main),
      path('M-66 30V6C-30 -26 0 40 66 -20V31Q66 41 56 41H-56Q-66 41 -66 31Z', sheer(second, 0.65)),
      box(-54, -30, 24, 18, 4, s.body('#f4cf7a')), line('M-54 -21H-30M-42 -30V-12', sheer(dark, 0.35), 1),
      dashes('M-54 24H14', pale, 5, '14 5'), disc(46, -24, 9, sheer(pale, 0.9)), disc(36, -24, 9, sheer(pale, 0.5)),
    ),
  ].join('')
}
