/** Faces: eyes at 4, the chin at 39. */
import { disc, line, lit, mirrored, mix, oval, path, placed, shaded, sheer, within, type Sheet } from '../sheet'

export type Sex = 'girl' | 'boy'

/**
 * Path data rather than markup, because `drawFace` uses an outline twice: filled as skin, and as
 * the clip for the hair's shadow.
 */
const outlines: Record<Sex, string> = {
  girl: 'M-32 -14C-33 6 -28 21 -14 32Q-5 39 0 39Q5 39 14 32C28 21 33 6 32 -14C32 -56 -32 -56 -32 -14Z',
  boy: 'M-33 -14C-33 6 -31 18 -20 30Q-9 40 0 40Q9 40 20 30C31 18 33 6 33 -14C33 -56 -33 -56 -33 -14Z',
}

const lash = '#2b1f2c'

/** The right one: its outer corner is to the right. */
const eye: Record<Sex, (colour: string, sheet: Sheet) => string> = {
  // Drawn around the eye's own origin. The iris reaches up to -8.1, past the white's top at -7.8,
  // so the lash has to be painted after it to cover the overlap.
  girl: (colour, sheet) => [
    path('M-7.6 1.4Q-5 -7.4 2 -7.8Q8.4 -6.4 8.6 -.6Q6.6 6.6 .6 7Q-5.6 6.2 -7.6 1.4Z', '#fff8f4'),
    oval(0.6, -0.6, 6.1, 7.5, sheet.linear([shaded(colour, 0.7), shaded(colour, 0.15), lit(colour, 0.35)])), oval(0.6, -1, 2.7, 3.7, '#1d1630'),
    disc(-1.3, -3.3, 1.8, '#ffffff'), disc(2.6, 2.8, 0.9, sheer('#ffffff', 0.85)),
    path('M-8.8 2Q-6 -6.8 2 -7.2Q7.4 -6.6 9.2 -1.6L12.2 -4.6Q10 -10.6 2 -10.6Q-7.4 -10.4 -8.8 2Z', lash),
    line('M-2 8Q3 8.6 7 4.8', sheer(lash, 0.55), 0.9), line('M-5.4 -12.6Q1.6 -15.4 8.4 -11.6', sheer('#7a4038', 0.5), 0.9),
  ].join(''),
  boy: (colour, sheet) => [
    path('M-7.4 .8Q-4 -5 2 -5.2Q7.4 -4.4 8.4 -.8Q5.6 4.6 0 4.8Q-5 4.4 -7.4 .8Z', '#fffdfb'),
    oval(0.5, -0.7, 5, 5.4, sheet.linear([shaded(colour, 0.7), shaded(colour, 0.15), lit(colour, 0.25)])), oval(0.5, -0.8, 2.2, 2.7, '#1d1630'), disc(-0.9, -2.2, 1.3, '#ffffff'),
    path('M-8.4 1.4Q-5 -5.8 2 -6.2Q7.4 -5.6 9.8 -.8Q8 -7.8 2 -8Q-6.4 -7.8 -8.4 1.4Z', lash), line('M-3 5.6Q2 6.2 6.4 3.4', sheer(lash, 0.45), 0.9),
  ].join(''),
}

/**
 * Shares the eye's origin, not the face's: a brow at y -16.4 lands at -12.4 once `drawFace` has
 * moved it down by 4.
 */
const brow: Record<Sex, string> = {
  girl: 'M-8 -16.4Q0 -21 9.4 -17.4L9 -16.2Q0 -18.6 -7.8 -14.4Z',
  boy: 'M-9 -10.6Q0 -16.6 10.6 -13.4L10 -11.4Q0 -13.2 -8.4 -7.6Z',
}

/**
 * Unlike eyes and brows, mouths are given in face coordinates and are not moved. The lists may
 * differ in length, but a new entry shifts which mouth a known seed gets.
 */
const mouths: Record<Sex, readonly string[]> = {
  girl: [
    path('M-5 24.6Q-2 23.4 0 24.4Q2 23.4 5 24.6Q0 29.6 -5 24.6Z', '#dd6c70') + line('M-6 24.2Q0 26.4 6 24.2', '#a84650', 1),
    path('M-6.4 23.2Q0 25 6.4 23.2Q5.4 30.6 0 30.6T-6.4 23.2Z', '#b2454e') + path('M-5.2 24Q0 25.6 5.2 24L4.4 26.4Q0 27.4 -4.4 26.4Z', '#ffffff'),
    line('M-5.4 24.4Q0 28 5.8 23.6', '#b3505a', 1.8),
  ],
  boy: [
    line('M-6 25.4Q1 28 7.4 23.6', '#9c4a44', 1.8), line('M-5.4 25.6Q0 27 5.6 25.4', '#9c4a44', 1.8),
    path('M-7 23.6Q0 25.4 7 23.6Q5.6 30 0 30T-7 23.6Z', '#9a3f42') + path('M-5.8 24.4Q0 26 5.8 24.4L5 26.8Q0 27.8 -5 26.8Z', '#ffffff'),
  ],
}

/**
 * Makes two draws from the sheet's chance, first the iris and last the mouth. Another draw before
 * or between them would change the faces of existing pictures. `front` is the path data of the
 * hair's edge and serves here just for its shadow; `drawFront` paints the hair itself.
 */
export function drawFace(sheet: Sheet, sex: Sex, skin: string, hair: string, front: string): string {
  const { chance } = sheet
  const shade = mix(skin, '#b3503f', 0.3)
  const iris = chance.pick(['#7a4f3a', '#6b4a3a', '#8a5a3c', '#4d6f9c', '#6b5a94'])
  // Both stops have the same red and differ in opacity, so the cheek fades out without a rim of
  // another colour.
  const blush = sheet.radial([sheer('#ff6f74', sex === 'girl' ? 0.42 : 0.2), sheer('#ff6f74', 0)])
  // Eye and brow are grouped before mirroring, which keeps the brows symmetrical and flips the
  // glints in the other eye too.
  const right = placed(14.5, 4, 1, 0, eye[sex](iris, sheet), path(brow[sex], mix(hair, '#3a2a2c', 0.45)))
  const ear = oval(33, 4, 5, 8, mix(skin, shade, 0.25)) + line('M34 0Q37 4 33 8', sheer(shade, 0.7), 1.2)
  // The ears come first, so that the face covers their inner halves. The hair's shadow is the
  // fringe moved down by 4, clipped to the outline so that it can't spill over the ears or
  // background.
  return [
    ear, mirrored(ear),
    path(outlines[sex], sheet.linear([lit(skin, 0.3), skin, mix(skin, shade, 0.35)], 70)),
    // The shadow of the hair.
    within(sheet.clip(path(outlines[sex], '#000')), placed(0, 4, 1, 0, path(front, sheer(shade, 0.45)))),
    oval(-20, 17, 8.5, 5, blush), oval(20, 17, 8.5, 5, blush),
    right, mirrored(right),
    line('M-.6 16.4Q1.4 18.4 2.8 16.6', sheer(mix(skin, '#9c3f36', 0.6), 0.8), 1.3), oval(-0.4, 11, 1.3, 3, sheer('#ffffff', 0.35)),
    chance.pick(mouths[sex]),
  ].join('')
}
