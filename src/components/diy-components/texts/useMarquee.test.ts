import { expect, test } from 'vitest'
import { running } from './useMarquee'

test.each([
  ['is longer than its strip runs', 300, 470, { width: 500, duration: 5000 }],
  ['fills its strip together with the space behind it runs', 500, 470, { width: 500, duration: 5000 }],
  ['is shorter stands still', 501, 470, undefined],
  ['isn\'t drawn yet stands still', 20, 0, undefined],
])('a line that %s', (_, strip, line, run) => {
  expect(running(strip, line)).toEqual(run)
})
