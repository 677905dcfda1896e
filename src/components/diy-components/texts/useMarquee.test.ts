import { expect, test } from 'vitest'
import { running } from './useMarquee'

test.each([
  ['longer than the strip', 300, 470, { width: 500, duration: 5000 }],
  ['as long as the strip, with the space behind it', 500, 470, { width: 500, duration: 5000 }],
  ['shorter', 501, 470, undefined],
  ['not drawn yet', 20, 0, undefined],
])('a line that is %s', (_, strip, line, run) => {
  expect(running(strip, line)).toEqual(run)
})
