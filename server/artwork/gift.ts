/** Gifts for a tip: one shining thing on no ground, for light and dark pages alike. */
import { box, disc, facet, line, lit, mirrored, oval, path, placed, row, shaded, sheer, type Sheet } from './sheet'

/**
 * Drawings are centred on 0, 0 and have fixed sizes; drawGift moves them to the middle and shrinks
 * them to 0.92, whatever the sheet measures.
 */
type Gift = (sheet: Sheet) => string
const gold = '#f7b733'
const red = '#ee4b55'

/**
 * Stem and leaves come first, then the petals from the outside in, so that the flower covers the
 * top of the stem.
 */
const rose: Gift = s => [
  line('M0 0C-4 30 6 50 -2 84', s.body('#3f9160'), 6),
  placed(-2, 50, 1, -58, path('M0 0C-16 -12 -14 -34 0 -46C14 -34 16 -12 0 0Z', s.body('#55ad72'))),
  placed(0, 38, 0.9, 58, path('M0 0C-16 -12 -14 -34 0 -46C14 -34 16 -12 0 0Z', s.body('#3f9160'))),
  path('M-46 -40C-52 0 -24 20 0 20S52 0 46 -40C30 -34 14 -30 0 -12C-14 -30 -30 -34 -46 -40Z', s.body(shaded(red, 0.2))),
  path('M-34 -56C-42 -14 -18 8 0 8S42 -14 34 -56C16 -80 -16 -80 -34 -56Z', s.ball(red)),
  path('M-34 -56C-20 -28 16 -26 34 -56C38 -22 20 -2 0 -2S-38 -22 -34 -56Z', s.body(lit(red, 0.12))),
  oval(0, -58, 25, 12, shaded(red, 0.35)), line('M-16 -58Q-4 -70 10 -62Q16 -54 4 -52Q-6 -52 -2 -59', lit(red, 0.35), 4),
  line('M-27 -38Q-22 -18 -8 -10', sheer('#ffffff', 0.5), 4),
].join('')

/**
 * The rocket is drawn upright and leans 35 degrees as a whole. The flame precedes the hull, which
 * hides its top edge; it reaches halfway to its control point, to 76, and fades to opacity 0.
 */
const rocket: Gift = s => placed(0, 0, 1.05, 35,
  path('M-14 44Q0 108 14 44Z', s.linear(['#ffe88a', '#ff8a3d', sheer('#ff5a3d', 0)])), path('M-7 44Q0 80 7 44Z', '#fff8d8'),
  path('M-20 10L-46 46L-18 42ZM20 10L46 46L18 42Z', s.body(red)),
  path('M0 -84C30 -50 28 10 18 46H-18C-28 10 -30 -50 0 -84Z', s.tube('#eef1fa')), path('M0 -84C12 -70 20 -54 22 -40H-22C-20 -54 -12 -70 0 -84Z', s.body(red)),
  disc(0, -14, 14, s.body(gold)), disc(0, -14, 10, s.ball('#58b4ee')), box(-4, 14, 8, 34, 4, s.body(red)))

/**
 * The band starts at 42, above the body's foot at 50, and comes later, so it covers that edge. The
 * centre stone is a facet whose top point is at 0, 0.
 */
const crown: Gift = s => [
  path('M-70 -34L-38 0L0 -60L38 0L70 -34L54 50H-54Z', s.linear([lit(gold, 0.6), gold, shaded(gold, 0.2)], 60)),
  path('M0 -60L12 50H-12Z', sheer('#ffffff', 0.25)), box(-57, 42, 114, 20, 8, s.tube(gold)),
  ...[-34, 0, 34].map((x, i) => disc(x, 52, 6, s.ball(i % 2 ? '#5aa7f2' : red))),
  disc(-70, -38, 9, s.ball(red)), disc(70, -38, 9, s.ball(red)), disc(0, -66, 11, s.ball('#5aa7f2')), facet([[0, 0], [12, 16], [0, 32], [-12, 16]], s.body(red)),
].join('')

/**
 * The outline gets the base shading, and four flat facets in lighter and darker tones go on top;
 * where no facet lies, the shading shows through as further faces. Ring and diamond share this
 * shape, so a change reaches both.
 */
const gem = (s: Sheet, colour: string) => [
  facet([[-30, -22], [-17, -38], [17, -38], [30, -22], [0, 16]], s.body(colour)),
  facet([[-30, -22], [-17, -38], [-10, -22]], lit(colour, 0.6)), facet([[-10, -22], [0, -38], [10, -22]], lit(colour, 0.75)),
  facet([[-10, -22], [10, -22], [0, 16]], lit(colour, 0.4)), facet([[10, -22], [30, -22], [0, 16]], shaded(colour, 0.15)),
].join('')

/**
 * The gem spans -38 to 16, so at scale 1.25 and y -28 its tip lands at -8, inside the setting that
 * goes from -22 to -4. The setting must come first to stay behind it.
 */
const ring: Gift = s => [
  disc(0, 28, 42, 'none', { stroke: s.body(gold), 'stroke-width': 13 }), line('M-34 6A42 42 0 0 0 -30 56', sheer('#ffffff', 0.7), 3.5),
  path('M-20 -22L-10 -4H10L20 -22Z', s.body(gold)), placed(0, -28, 1.25, 0, gem(s, '#6cc3f5')),
].join('')

/**
 * The gem's middle lies at -11, above its origin. Scaled by 2.4 that becomes -26.4, and the shift
 * of 24 brings it back to about the centre: the stone spans -67 to 62.
 */
const diamond: Gift = s => placed(0, 24, 2.4, 0, gem(s, '#5fb6f7'))

const car: Gift = s => [
  path('M-84 18Q-82 -4 -52 -8Q-26 -38 8 -36Q34 -34 48 -8Q80 -4 84 16V34H-84Z', s.linear([lit(red, 0.45), red, shaded(red, 0.3)])),
  path('M-40 -8Q-20 -28 0 -28V-8ZM6 -28Q26 -26 38 -8H6Z', s.linear(['#cdeeff', '#4f7fb0'], 50)),
  line('M-76 12H76', sheer('#ffffff', 0.55), 3), path('M70 4Q82 6 83 14H68Z', '#fff3b8'), box(-84, 28, 168, 9, 4, '#2c2942'),
  ...[-48, 48].map(x => disc(x, 34, 20, '#25233a') + disc(x, 34, 12, s.ball('#d9dde8')) + disc(x, 34, 4, gold)),
].join('')

const castle: Gift = s => {
  // The body ends at y 62 whatever `top` is, and the roof adds 1.5 times the width. `tower(0, -32,
  // 26, red)` is 94 tall with its tip at -71.
  const tower = (x: number, top: number, wide: number, roof: string) => box(x - wide / 2, top, wide, 62 - top, 1, s.tube('#ffe9d2'))
    + path(`M${x - wide / 2 - 5} ${top}L${x} ${top - wide * 1.5}L${x + wide / 2 + 5} ${top}Z`, s.body(roof)) + box(x - 3.5, top + 12, 7, 13, 3.5, '#8a5fb8')
  // The two purple towers come first and stand behind. The wall then covers the towers' lower
  // parts, and the green oval comes last to hide the straight edge at 62.
  return [tower(-22, -14, 22, '#8f6ae0'), tower(22, -14, 22, '#8f6ae0'), tower(0, -32, 26, red), tower(-50, 8, 24, red), tower(50, 8, 24, red),
    box(-40, 22, 80, 40, 1, s.linear(['#fff1de', '#eec6a4'])), path('M-12 62V42a12 12 0 0 1 24 0V62Z', s.body('#8a5236')), oval(0, 63, 74, 9, s.body('#7cc48a'))].join('')
}

/**
 * The tiers are painted before their icing, and the candles after it. A candle ends at -29, one
 * unit below the top of the icing, so no gap shows.
 */
const cake: Gift = s => [
  oval(0, 66, 78, 11, s.body('#e9e4f4')), box(-58, 14, 116, 52, 10, s.tube('#ffd9a8')), box(-40, -26, 80, 44, 9, s.tube('#ffb3c4')),
  path('M-58 24Q-58 10 -46 10H46Q58 10 58 24Q52 38 44 26Q34 44 26 26Q14 38 4 26Q-8 44 -18 26Q-28 38 -36 26Q-50 40 -58 24Z', '#fff7ee'),
  path('M-40 -18Q-40 -30 -30 -30H30Q40 -30 40 -18Q32 -6 24 -16Q12 0 2 -16Q-10 -4 -18 -16Q-32 -2 -40 -18Z', red),
  ...[-20, 0, 20].map((x, i) => box(x - 3, -54, 6, 25, 2, i % 2 ? gold : '#6cc3f5') + path(`M${x} -74q8 11 0 17q-8 -6 0 -17Z`, s.linear(['#ffb13d', '#fff2a8']))),
  ...[-42, -14, 14, 42].map(x => disc(x, 50, 5, s.ball(red))),
].join('')

const star: Gift = s => {
  // Ten corners go clockwise from the top in steps of 36 degrees, with even ones on the large
  // radius and odd ones on the small. The minus before the cosine is there because y grows
  // downwards: corner 0 is 0, -76 and corner 5 is 0, 38.
  const points = (big: number, small: number) => Array.from({ length: 10 }, (_, i) => {
    const r = i % 2 ? small : big
    return [r * Math.sin(i * Math.PI / 5), -r * Math.cos(i * Math.PI / 5)] as const
  })
  const all = points(76, 38)
  // The wide stroke with round joins softens the points and adds 5 units around. Each white
  // triangle joins the centre, a tip and the inner corner before it, which lightens one half of an
  // arm. Adding 9 instead of subtracting 1 keeps the index positive: for tip 0 it gives 9.
  return facet(all, s.body(gold), { stroke: s.body(gold), 'stroke-width': 10, 'stroke-linejoin': 'round' })
    + row(5, i => facet([[0, 0], all[i * 2] ?? [0, 0], all[(i * 2 + 9) % 10] ?? [0, 0]], sheer('#ffffff', 0.35)))
}

const heart: Gift = s => path('M0 72C-96 16 -82 -58 -34 -58Q-10 -58 0 -34Q10 -58 34 -58C82 -58 96 16 0 72Z', s.ball('#f4567a'))
  + path('M-60 -12C-62 -36 -46 -46 -32 -46C-46 -36 -52 -26 -52 -12Q-56 -4 -60 -12Z', sheer('#ffffff', 0.7))

const bear: Gift = s => {
  // The ear is drawn on the left and mirrored, and both go before the head, which covers their
  // inner part.
  const ear = disc(-46, -46, 21, s.ball('#d9975f')) + disc(-46, -45, 11, '#ffd9b8')
  // The glints in the eyes are not mirrored: both sit 2 units right of their eye's centre, as if
  // lit from one side.
  return [ear, mirrored(ear), oval(0, 0, 66, 60, s.ball('#d9975f')), oval(0, 20, 27, 21, '#ffe6cc'), disc(-25, -8, 7, '#33243a'), disc(25, -8, 7, '#33243a'),
    disc(-23, -11, 2.5, '#ffffff'), disc(27, -11, 2.5, '#ffffff'), oval(0, 10, 9, 6, '#33243a'), line('M-10 24Q-5 30 0 22Q5 30 10 24', '#33243a', 3),
    oval(-44, 14, 10, 7, sheer(red, 0.35)), oval(44, 14, 10, 7, sheer(red, 0.35))].join('')
}

/**
 * The envelope is turned 9 degrees in a group of its own, and the coins stay outside that group,
 * so they remain upright and lie over its lower edge.
 */
const packet: Gift = s => [
  placed(0, 0, 1, 9,
    box(-46, -66, 92, 132, 12, s.linear([lit(red, 0.2), red, shaded(red, 0.2)], 80)),
    path('M-46 -54a12 12 0 0 1 12 -12H34a12 12 0 0 1 12 12V-26Q0 14 -46 -26Z', s.body(lit(red, 0.08))),
    line('M-46 -26Q0 14 46 -26', sheer('#ffd98a', 0.8), 2.5),
    disc(0, -8, 20, s.ball(gold)), disc(0, -8, 15, 'none', { stroke: lit(gold, 0.5), 'stroke-width': 2 }),
    line('M-7 -17L0 -8L7 -17M0 -8V3M-7 -7H7M-7 -1H7', '#b9571a', 3)),
  ...([[-46, 50, 0.9], [50, 54, 1.1], [24, 66, 0.7]] as const).map(([x, y, size]) =>
    placed(x, y, size, 0, disc(0, 0, 20, s.body(gold)) + disc(0, 0, 15, s.ball(lit(gold, 0.15))) + box(-5, -5, 10, 10, 2, shaded(gold, 0.25)))),
].join('')

/**
 * The first entry with a matching word wins, so `star-ring` gives the ring. Whole words count:
 * `earring` matches nothing here and leads to a chance pick.
 */
const gifts: readonly (readonly [words: string, draw: Gift])[] = [
  ['rose flower bouquet', rose], ['rocket plane', rocket], ['crown king queen', crown], ['ring', ring], ['diamond gem jewel', diamond], ['car sportscar', car],
  ['castle palace', castle], ['cake birthday', cake], ['star', star], ['heart love like', heart], ['bear plush toy', bear],
  ['hongbao packet money', packet],
]

export function drawGift(sheet: Sheet, slug: string): string {
  const { w, h, chance } = sheet
  const words = slug.toLowerCase().split(/[^a-z]+/)
  const draw = (gifts.find(([names]) => names.split(' ').some(name => words.includes(name))) ?? chance.pick(gifts))[1]
  const spark = (x: number, y: number, size: number) => placed(x, y, size, 0, path('M0 -10Q1.5 -1.5 10 0Q1.5 1.5 0 10Q-1.5 1.5 -10 0Q-1.5 -1.5 0 -10Z', '#ffdc7a'))
  // The glow fades to opacity 0 at radius 100, and nothing fills the corners, so the page shows
  // through there. The sparks use fixed distances from the centre; on a sheet of 200 by 200 the
  // first sits at 26, 44.
  return [
    disc(w / 2, h / 2, 100, sheet.radial([sheer('#ffd98a', 0.55), sheer('#ffd98a', 0.2), sheer('#ffd98a', 0)])),
    placed(w / 2, h / 2, 0.92, 0, draw(sheet)),
    spark(w / 2 - 74, h / 2 - 56, 1.1), spark(w / 2 + 76, h / 2 - 66, 0.7), spark(w / 2 + 80, h / 2 + 44, 0.9), spark(w / 2 - 80, h / 2 + 50, 0.6),
  ].join('')
}
