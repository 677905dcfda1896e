import { expect, test } from 'vitest'
import { pointsOn, showSignDays } from './signIn'

test.each([
  [0, 7, [1, 7]], [9, 30, [4, 10]], [30, 30, [24, 30]], [3, 5, [1, 5]], [5, 30, [1, 7]], [6, 30, [1, 7]], [0, 0, []],
])('after %i days of %i these are shown: %j', (signed, cycle, ends) => {
  const days = showSignDays(signed, cycle)
  expect([days[0], days.at(-1)].filter(Boolean)).toEqual(ends)
})

test('a day with a reward of its own brings that reward and the daily one', () => {
  const rewards = [{ day: 1, point: 5 }, { day: 7, point: 20 }, { day: 9 }]
  expect([6, 7, 9].map(day => pointsOn(day, rewards))).toEqual([5, 25, 5])
  expect(pointsOn(1, [])).toBe(0)
})
