/** Things for playing and working at a desk. */
import {
  box, dashes, disc, line, lit, lying, mirrored, oval, path, placed, row, shaded, shadow, sheer, within,
} from '../sheet'
import type { Motif } from './tone'

export const headphones: Motif = (s, { main, second, dark }) => {
  // The left cup with its cushion and joint; the right one is its mirror image, so a change here
  // alters both.
  const cup = [
    box(-68, 6, 34, 70, 16, s.body(main)),
    box(-60, 18, 12, 46, 6, s.linear([sheer('#ffffff', 0.45), sheer('#ffffff', 0.05)])),
    box(-42, 10, 17, 62, 8, s.body(dark)),
    box(-55, -8, 9, 24, 4, s.body(lit(dark, 0.5))),
  ].join('')
  // The headband is a wide dark stroke under a narrower bright one. The cups come last because
  // they hide the ends of the band. The thin highlight is on the left half alone and is not
  // mirrored.
  return [
    shadow(s, 0, 77, 78, 9),
    line('M-50 4C-56 -86 56 -86 50 4', shaded(main, 0.25), 15),
    line('M-50 2C-55 -84 55 -84 50 2', s.body(main), 11),
    line('M-36 -40C-22 -62 22 -62 36 -40', s.body(second), 9),
    line('M-43 -34C-34 -58 -18 -66 -4 -67', sheer('#ffffff', 0.5), 2.5),
    cup,
    mirrored(cup),
  ].join('')
}

export const keyboard: Motif = (s, { main, second, dark, pale }) => {
  const keys = (y: number, from: number, to: number, colour: string, pattern = '9 2') =>
    dashes(`M${from} ${y + 1.5}H${to}`, shaded(colour, 0.35), 9, pattern) + dashes(`M${from} ${y}H${to}`, colour, 8, pattern)
  // Five full rows lie 13 apart, from -29 to 23. The coloured keys are painted over them, so their
  // y must be that of a row: -29, 10 and 23. Their dash is as long as their whole line, which
  // makes one key: 55 to 69 is 14, and -33 to 32 is 65, the long bar that hides five ordinary
  // keys.
  return [
    shadow(s, 0, 68, 92, 14, 0.45),
    lying(-6, 42,
      box(-78, -34, 156, 80, 9, shaded(main, 0.45)),
      box(-78, -42, 156, 78, 9, s.body(main)),
      box(-73, -37, 146, 68, 5, dark),
      row(5, i => keys(-29 + i * 13, -69, 69, i % 2 ? pale : lit(pale, 0.4), '10 2.5')),
      keys(-29, -69, -59, second, '10 2.5'),
      keys(10, 55, 69, second, '14 2'),
      keys(23, -33, 32, main, '65 2'),
    ),
  ].join('')
}

/**
 * The dark outline is the body's shape 4 lower and shows as its side. The two buttons stop at x -5
 * and 5, which leaves a gap exactly as wide as the slot of the wheel. The left one is painted
 * lighter than the right.
 */
export const mouse: Motif = (s, { main, second, dark }) => [
  shadow(s, 4, 66, 66, 14, 0.5),
  placed(0, 8, 1.05, 24,
    path('M0 -66C32 -66 42 -34 42 2C42 42 28 66 0 66S-42 42 -42 2C-42 -34 -32 -66 0 -66Z', shaded(main, 0.45)),
    path('M0 -70C31 -70 40 -38 40 -4C40 36 27 58 0 58S-40 36 -40 -4C-40 -38 -31 -70 0 -70Z', s.body(main)),
    path('M-5 -70C-29 -68 -38 -38 -39 -10Q-22 -18 -5 -18Z', s.linear([lit(main, 0.45), main], 70)),
    path('M5 -70C29 -68 38 -38 39 -10Q22 -18 5 -18Z', s.linear([lit(main, 0.15), shaded(main, 0.15)], 70)),
    box(-5, -56, 10, 27, 5, dark),
    box(-3, -52, 6, 17, 3, s.body(second)),
    disc(0, 24, 12, sheer(second, 0.25)), disc(0, 24, 7, s.ball(second)),
  ),
].join('')

export const gamepad: Motif = (s, { main, second, dark, pale }) => {
  // The three discs shrink from 13 to 6 and rise from 10 to 7, so the stick seems to stand up from
  // the body.
  const stick = (x: number) => disc(x, 10, 13, shaded(main, 0.4)) + disc(x, 8, 10.5, s.ball(dark)) + disc(x, 7, 6, lit(dark, 0.18))
  // The four buttons lie 9 from 45, -11, and the cross on the left has its centre at -45, -11.
  // Shift a whole group when moving it, or the two sides no longer balance.
  return [
    shadow(s, 0, 70, 74, 11),
    placed(0, 4, 1.05, -7,
      path('M-40 -32C-60 -32 -68 -12 -74 18C-80 50 -70 60 -57 55C-44 50 -42 32 -26 30H26C42 32 44 50 57 55C70 60 80 50 74 18C68 -12 60 -32 40 -32Z', shaded(main, 0.4)),
      path('M-40 -38C-60 -38 -67 -18 -73 12C-79 44 -69 53 -57 49C-45 45 -42 26 -26 24H26C42 26 45 45 57 49C69 53 79 44 73 12C67 -18 60 -38 40 -38C30 -38 27 -33 18 -33H-18C-27 -33 -30 -38 -40 -38Z', s.body(main)),
      path('M-40 -35C-58 -35 -65 -14 -70 10C-62 -10 -54 -27 -36 -29Z', sheer('#ffffff', 0.4)),
      box(-17, -27, 34, 20, 6, s.linear([lit(dark, 0.2), dark], 60)),
      line('M-45 -20V-2M-54 -11H-36', dark, 7),
      disc(45, -20, 5, second), disc(54, -11, 5, pale), disc(45, -2, 5, second), disc(36, -11, 5, pale),
      stick(-22), stick(22),
    ),
  ].join('')
}

/**
 * The picture on the screen is not clipped. The hills keep to the screen's own edges, -46 to 46
 * and down to 31, so a new screen size needs new hills. The nearer, darker hills come second and
 * overlap the far ones.
 */
export const handheld: Motif = (s, { main, second, dark, pale }) => [
  shadow(s, 0, 66, 80, 10),
  placed(0, 6, 1, -6,
    box(-80, -38, 160, 84, 20, shaded(main, 0.4)),
    box(-80, -43, 160, 84, 20, s.body(main)),
    box(-50, -37, 100, 72, 5, dark),
    box(-46, -33, 92, 64, 2, s.linear(['#ffcf8f', '#f08a8a', '#7b62c9'])),
    disc(16, -4, 12, '#fff3d6'),
    path('M-46 31V10L-24 -10L-4 12L12 0L46 22V31Z', '#3c2f78'),
    path('M-46 31V22L-16 14L20 26L46 18V31Z', '#251c52'),
    disc(-65, -16, 8, dark), disc(-65, -18, 6, lit(dark, 0.25)),
    line('M-65 8V18M-70 13H-60', pale, 4),
    disc(65, -22, 4, second), disc(65, -8, 4, second), disc(58, -15, 4, pale), disc(72, -15, 4, pale),
    disc(65, 14, 8, dark), disc(65, 12, 6, lit(dark, 0.25)),
  ),
].join('')

export const chair: Motif = (s, { main, second, dark }) => {
  const arm = line('M-34 24V-2', dark, 5) + box(-50, -8, 24, 8, 4, s.body(dark))
  // The wheels sit 3 below the ends of the legs: the outer legs end at 72 and the inner ones at
  // 76, which gives 75 and 78. The test against 20 tells the two pairs apart. The arms come last,
  // since they stand in front of the back and the seat.
  return [
    shadow(s, 0, 78, 56, 8),
    box(-4, 38, 8, 26, 2, s.tube('#9a9fb0')),
    line('M0 60L-42 72M0 60L42 72M0 60L-14 76M0 60L16 76', dark, 6),
    ...[-42, 42, -14, 16].map(x => disc(x, Math.abs(x) > 20 ? 75 : 78, 4.5, dark)),
    path('M-24 -78Q0 -86 24 -78Q30 -60 30 -46Q40 -34 36 -8L30 28H-30L-36 -8Q-40 -34 -30 -46Q-30 -60 -24 -78Z', s.body(dark)),
    path('M-17 -72Q0 -78 17 -72L20 24H-20Z', s.body(main)),
    line('M-23 -44Q-31 -32 -28 -8L-24 20M23 -44Q31 -32 28 -8L24 20', second, 3.5),
    box(-14, -66, 28, 15, 7, s.body(second)),
    box(-19, 0, 38, 15, 7, s.body(second)),
    path('M-36 22Q0 14 36 22Q44 36 36 42H-36Q-44 36 -36 22Z', s.body(main)),
    line('M-37 37Q0 42 37 37', second, 3),
    arm, mirrored(arm),
  ].join('')
}

/**
 * The frame is dark whatever the name says; the main colour goes into the picture on the screen.
 * The foot is painted first, so that the panel, which ends at 42, hides its top. The hills repeat
 * the screen's edges, 75 either way and 35 at the bottom, as nothing clips them.
 */
export const monitor: Motif = (s, { main, second, dark, pale }) => [
  shadow(s, 0, 77, 60, 8),
  path('M-12 36H12L16 70H-16Z', s.tube(pale)),
  box(-36, 68, 72, 8, 4, s.body(pale)),
  box(-80, -60, 160, 102, 7, s.body(dark)),
  box(-75, -55, 150, 90, 3, s.linear([lit(main, 0.35), main, shaded(main, 0.5)], 60)),
  disc(30, -18, 17, lit(second, 0.3)),
  path('M-75 35V4L-42 -24L-10 12L14 -8L75 30V35Z', shaded(main, 0.6)),
  path('M-75 35V22Q-30 8 10 24T75 18V35Z', shaded(main, 0.78)),
  path('M-75 -55H-10L-50 35H-75Z', sheer('#ffffff', 0.09)),
].join('')

/**
 * The lid and the keyboard part meet at y 32 with the same width, 62 either way, which makes the
 * hinge. From there the base widens to 80. The key rows widen with it, by 3.5 on each side per
 * row, and their keys grow from 7.6 to 8.6, so nearer keys look larger.
 */
export const laptop: Motif = (s, { main, second, dark, pale }) => [
  shadow(s, 0, 66, 90, 11),
  box(-62, -56, 124, 88, 7, s.body(dark)),
  box(-57, -51, 114, 78, 3, s.linear([lit(second, 0.5), main], 60)),
  disc(-10, -14, 26, sheer('#ffffff', 0.25)), disc(18, 2, 34, sheer(second, 0.5)),
  path('M-62 32H62L80 62H-80Z', s.linear([shaded(pale, 0.12), pale])),
  path('M-80 62H80Q80 68 73 68H-73Q-80 68 -80 62Z', shaded(pale, 0.3)),
  row(3, i => dashes(`M${-55 - i * 3.5} ${38 + i * 6}H${55 + i * 3.5}`, shaded(pale, 0.55), 4, `${7.6 + i * 0.5} 2`)),
].join('')

/**
 * Each pair is the height and radius of one cone, small above and large below. It becomes three
 * discs: a ring 3 wide, the cone, and a cap of 0.38 of the radius, about 11 for the large one.
 */
export const speaker: Motif = (s, { main, second, dark }) => [
  shadow(s, 0, 78, 56, 9),
  box(-44, -74, 88, 152, 18, s.body(main)),
  box(-38, -68, 76, 140, 13, s.linear([lit(dark, 0.2), dark], 70)),
  ...[[-38, 16], [24, 30]].flatMap(([y = 0, r = 0]) => [
    disc(0, y, r, s.body(second)), disc(0, y, r - 3, s.ball(lit(dark, 0.12))), disc(0, y, r * 0.38, s.ball(second)),
  ]),
].join('')

/**
 * A corner radius of 26 is half the width of 52, so the box has fully round ends. In the upright
 * wires, i % 4 is 0 for the first and the last; those start at -68 and the inner three at -75,
 * which keeps them within the dome. The coloured ring is painted after the grille and covers its
 * lower edge.
 */
export const microphone: Motif = (s, { main, second, dark }) => [
  shadow(s, 0, 77, 44, 8),
  oval(0, 72, 38, 8, shaded(dark, 0.3)), oval(0, 69, 38, 8, s.body(lit(dark, 0.15))),
  box(-4, 38, 8, 30, 2, s.tube('#8d93a6')),
  line('M-36 -20V8C-36 52 36 52 36 8V-20', lit(dark, 0.22), 6),
  box(-26, -78, 52, 104, 26, s.tube(main)),
  path('M-26 -18V-52C-26 -86 26 -86 26 -52V-18Z', s.tube(lit(dark, 0.25))),
  row(6, i => line(`M-24 ${-54 + i * 6.5}H24`, sheer('#ffffff', 0.22), 1.2)),
  row(5, i => line(`M${-16 + i * 8} ${i % 4 ? -75 : -68}V-20`, sheer('#000000', 0.25), 1.2)),
  box(-27, -20, 54, 6, 2, s.tube(second)),
  disc(0, 2, 5, second), disc(0, 2, 9, sheer(second, 0.3)),
].join('')

/**
 * The phone is painted between the stand and its front lip. It ends near y 46 and the lip starts
 * at about 45, so the lip has to come last for the phone to seem to rest in it.
 */
export const phoneStand: Motif = (s, { main, second, dark, pale }) => [
  shadow(s, 0, 76, 54, 8),
  oval(0, 72, 44, 9, shaded(pale, 0.4)), oval(0, 68, 44, 9, s.body(pale)),
  path('M-12 50H14L20 70H-18Z', s.tube(shaded(pale, 0.12))),
  placed(0, -14, 1, 6,
    box(-33, -64, 66, 124, 11, s.body(dark)),
    box(-29, -60, 58, 116, 8, s.linear([lit(main, 0.5), main, second], 65)),
    disc(-2, -22, 17, sheer('#ffffff', 0.35)), disc(8, -14, 17, sheer('#ffffff', 0.25)),
    ...[0, 1, 2, 3].map(i => box(-22 + i * 12, 36, 8, 8, 2.5, sheer('#ffffff', 0.75))),
  ),
  path('M-38 45L32 52L31 60L-39 53Z', s.body(pale)),
].join('')

/**
 * The pattern needs the clip because the wave has square corners, which would stick out past the
 * pad's round ones. The clip repeats the box of the pad's surface, so change both together. The
 * pale outline is 2 further in and is left outside the clipped group.
 */
export const mousepad: Motif = (s, { main, second, dark, pale }) => [
  shadow(s, 0, 66, 94, 14, 0.4),
  lying(0, 38,
    box(-82, -52, 164, 108, 8, shaded(main, 0.6)),
    within(s.clip(box(-82, -56, 164, 108, 8, '#000')),
      box(-82, -56, 164, 108, 8, s.linear([lit(main, 0.35), main], 40)),
      disc(36, -10, 46, second), disc(36, -10, 32, lit(second, 0.3)), disc(36, -10, 18, pale),
      path('M-82 52V10Q-50 -20 -20 14T40 20T82 6V52Z', sheer(dark, 0.75)),
    ),
    box(-80, -54, 160, 104, 7, 'none', { stroke: sheer('#ffffff', 0.5), 'stroke-width': 1.5 }),
  ),
].join('')
