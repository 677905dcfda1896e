import { expect, test } from 'vitest'
import { dayAfter, momentOf, slotsOf, type SlotRules } from './slots'

const usual: SlotRules = { beginTime: '09:00', endTime: '19:00', timeInterval: '1', disableWeek: [], advanceTime: '0', appointTime: [], disableTimeSlot: {} }
const WEDNESDAY = '2026-12-30'
const free = (rules: Partial<SlotRules> = {}, day = WEDNESDAY, now = momentOf(WEDNESDAY, '08:00')) =>
  slotsOf(day, { ...usual, ...rules }, now).filter(({ disable }) => !disable).map(({ time }) => time)

test.each([
  ['every hour', {}, 11], ['every half hour', { timeInterval: 0.5 }, 21], ['an interval of nothing', { timeInterval: 0 }, 0],
  ['an end before the beginning', { endTime: '08:00' }, 0], ['no hours at all', { beginTime: '' }, 0],
  ['a closed weekday', { disableWeek: ['周三'] }, 0], ['times that are taken', { appointTime: ['2026-12-30 10:00:00', '2026-12-31 11:00:00'] }, 10],
  ['a stretch without service', { disableTimeSlot: { begin_time: '12-30 12:00', end_time: '12-30 14:00' } }, 8],
])('%s', (_, rules, count) => {
  expect(free(rules)).toHaveLength(count)
})

test('slots of an hour and a half', () => {
  expect(free({ timeInterval: 1.5 })).toEqual(['09:00', '10:30', '12:00', '13:30', '15:00', '16:30', '18:00'])
})

test('a closed weekday is closed in every week', () => {
  expect(free({ disableWeek: ['周三'] }, dayAfter(WEDNESDAY, 14))).toEqual([])
})

test.each([
  ['a slot that has just begun can\'t be chosen', '10:00', {}, WEDNESDAY, '11:00'],
  ['a slot can be chosen until it begins', '09:59:59', {}, WEDNESDAY, '10:00'],
  ['the notice that a store needs counts in whole hours', '09:30', { advanceTime: 2.9 }, WEDNESDAY, '12:00'],
  ['the notice that a store needs may reach into the next year', '21:00', { advanceTime: 37 }, '2027-01-01', '11:00'],
])('%s', (_, time, rules, day, first) => {
  expect(free(rules, day, momentOf(WEDNESDAY, time))[0]).toBe(first)
})
