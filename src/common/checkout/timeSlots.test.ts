import { expect, test } from 'vitest'
import type { ServiceHours } from '@/types/store'
import { bookableDays } from './timeSlots'

const at = (day: string) => new Date(day).getTime() / 1000
const shop: ServiceHours = { time_type: 0, most_day: 2, start_time: 9 * 3600, end_time: 21 * 3600, time_interval: 20 }

/** The days with their first and last slot. */
const days = (hours: ServiceHours, now: string) => bookableDays({ ...shop, ...hours }, at(now))
  .map(({ title, month, slots }) => [title || month, slots.length, slots[0]?.time, slots.at(-1)?.time])

test.each<[string, ServiceHours, string, unknown[][]]>([
  ['today from now on, tomorrow from its opening', {}, '2026-03-05T10:07', [['今天', 32, '10:07-10:27', '20:27-20:47'], ['明天', 36, '09:00-09:20', '20:40-21:00']]],
  ['no slot is left today', {}, '2026-03-05T20:45', [['明天', 36, '09:00-09:20', '20:40-21:00']]],
  ['from the day after tomorrow on', { advance_day: 2, most_day: 1 }, '2026-04-29T20:00', [['5月1日', 36, '09:00-09:20', '20:40-21:00']]],
  ['on some weekdays', { time_type: 1, time_week: ['1', '3'], most_day: 7, time_interval: 720 }, '2026-03-08T10:00', [['明天', 1, '09:00-21:00', '09:00-21:00'], ['3月11日', 1, '09:00-21:00', '09:00-21:00']]],
  ['only the next day that serves', { time_type: 1, time_week: '3', most_day: 0, time_interval: 720 }, '2026-03-08T10:00', [['3月11日', 1, '09:00-21:00', '09:00-21:00']]],
  ['a weekday that is written as JSON', { time_type: 1, time_week: '["3"]', most_day: 0, time_interval: 720 }, '2026-03-08T10:00', [['3月11日', 1, '09:00-21:00', '09:00-21:00']]],
  ['never', { time_type: 1, time_week: '', most_day: 0 }, '2026-03-08T10:00', []],
  ['points in time without a length', { time_interval: 0, most_day: 1 }, '2026-03-05T08:00', [['今天', 36, '09:00', '20:40']]],
  [
    'a later window keeps its own beginning', { most_day: 1, time_interval: 60, delivery_time: '[{"start_time":36000,"end_time":50400},{"start_time":57600,"end_time":0}]' },
    '2026-03-05T12:30', [['今天', 9, '12:30-13:30', '23:00-24:00']],
  ],
])('%s', (_, hours, now, expected) => expect(days(hours, now)).toEqual(expected))

test('only a slot that begins now is delivered at once, and a point in time ends after twenty minutes', () => {
  const [today] = bookableDays({ ...shop, time_interval: 0, delivery_time: [{ start_time: 0, end_time: 43_200 }, { start_time: 50_000, end_time: 0 }] }, at('2026-12-31T10:07'))
  expect(today!.slots.filter(({ immediate }) => immediate)).toEqual([
    { time: '10:07', start_date: '2026-12-31 10:07', end_date: '2026-12-31 10:27', immediate: true },
  ])
  const [, tomorrow] = bookableDays(shop, at('2026-12-31T10:07'))
  expect(tomorrow!.slots[0]!.start_date).toBe('2027-1-1 09:00')
})
