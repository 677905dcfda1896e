import { expect, test } from 'vitest'
import { navPageHeight, navPages } from './graphicNav'

test.each([
  ['graphic', 40, 2, 356],
  ['img', '40', 1, 124],
  ['text', 40, 2, 172],
] as const)('a page of %s entries with pictures of %s in %d rows is %d rpx high', (mode, imageSize, rows, height) => {
  expect(navPageHeight(mode, imageSize, rows)).toBe(height)
})

test('entries fill page after page', () => {
  expect(navPages([1, 2, 3, 4, 5], 2)).toEqual([[1, 2], [3, 4], [5]])
  expect(navPages([1, 2], 10)).toEqual([[1, 2]])
})
