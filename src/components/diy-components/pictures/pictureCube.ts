/** The cells of a picture cube, and the heights of its rows. Lengths are in rpx, `both` and `gap` in units of the layout. */

export const cubeAreas = {
  'row1-of2': ['a b'],
  'row1-of3': ['a b c'],
  'row1-of4': ['a b c d'],
  'row2-lt-of2-rt': ['a b', 'c d'],
  'row1-lt-of2-rt': ['a b', 'a c'],
  'row1-tp-of2-bm': ['a a', 'b c'],
  'row1-lt-of1-tp-of2-bm': ['a a b b', 'a a c d'],
} as const

export type CubeMode = keyof typeof cubeAreas

export const isCubeMode = (mode: string | undefined): mode is CubeMode => Object.hasOwn(cubeAreas, mode ?? '')

/** The number of pictures in a cube. */
export const cubeCells = (mode: CubeMode) => new Set(cubeAreas[mode].join(' ').split(' ')).size

/** Each picture's height divided by its width; undefined for a missing picture. */
type Shapes = readonly (number | undefined)[]

export function cubeRows(mode: CubeMode, shapes: Shapes, both = 0, gap = 0): number[] {
  const space = 2 * gap
  const full = 750 - 4 * both
  const half = (full - space) / 2
  const [first, second, third, fourth] = shapes
  switch (mode) {
    case 'row2-lt-of2-rt':
      return [half * highest(first, second), half * highest(third, fourth)]
    case 'row1-tp-of2-bm':
      return [full * highest(first), half * highest(second, third)]
    case 'row1-lt-of2-rt':
    case 'row1-lt-of1-tp-of2-bm': {
      const stacked = (half * highest(first) - space) / 2
      return [stacked, stacked]
    }
    default: {
      const cells = cubeCells(mode)
      return [(750 - 2 * both - cells * space) / cells * highest(...shapes)]
    }
  }
}

function highest(...shapes: Shapes): number {
  const known = shapes.filter(shape => shape !== undefined)
  return known.length ? Math.max(...known) : 1
}
