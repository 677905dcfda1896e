import { expect, test } from 'vitest'
import { cubeRows, type CubeMode } from './pictureCube'

test.each<[CubeMode, shapes: (number | undefined)[], both: number, gap: number, rows: number[]]>([
  ['row1-of2', [1 / 2, 2 / 3], 0, 0, [250]],
  ['row1-of2', [1 / 2, 2 / 3], 0, 5, [730 / 2 * 2 / 3]],
  ['row1-of2', [1 / 2, undefined], 0, 0, [187.5]],
  ['row1-of3', [1, 1, 1], 12, 3, [(750 - 24 - 18) / 3]],
  ['row1-of4', [1, 1, 2, 1], 0, 0, [375]],
  ['row2-lt-of2-rt', [1, 1 / 2, 1 / 4, 1 / 2], 10, 5, [350, 175]],
  ['row1-lt-of2-rt', [1, 9, 9], 0, 5, [180, 180]],
  ['row1-tp-of2-bm', [1 / 2, 1 / 2, 1], 10, 5, [355, 350]],
  ['row1-lt-of1-tp-of2-bm', [1, 9, 9, 9], 0, 5, [180, 180]],
])('the rows of %s with pictures %j, margins %d and gap %d are %j high', (mode, shapes, both, gap, rows) => {
  const heights = cubeRows(mode, shapes, both, gap)
  expect(heights).toHaveLength(rows.length)
  rows.forEach((row, index) => expect(heights[index]).toBeCloseTo(row))
})
