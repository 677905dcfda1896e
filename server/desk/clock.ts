/** The shop's only clock: whatever depends on time asks it. */
import { control, glance } from './controls'
import { remember } from './memory'
import { refuse } from './refusal'

const clock = remember(() => ({ ahead: 0 }))

/** Seconds since the epoch. */
export const now = () => Math.floor(Date.now() / 1000) + clock.ahead

export const days = (count: number) => count * 86_400

/** Midnight in the shop's time zone, in seconds, for a day such as "1999-05-20". */
export const midnight = (day: string) => Date.parse(`${day}T00:00:00+08:00`) / 1000

/** A time such as "2026-02-14 20:00", in the shop's time zone. */
export const timeText = (seconds: number) => new Date((seconds + 8 * 3600) * 1000).toISOString().slice(0, 16).replace('T', ' ')

/** Midnight at the start of today. */
export const today = () => midnight(timeText(now()).slice(0, 10))

/** The last second of the day that is `ahead` days from today. */
export const dayEnd = (ahead: number) => today() + days(ahead + 1) - 1

/** Tells whether an activity, or anything else with a start and an end, is running now. */
export const isRunning = ({ start_time, end_time }: { start_time: number, end_time: number }) => start_time <= now() && now() < end_time

/** Ten in the morning, `daysAgo` days back. */
export const morning = (daysAgo: number) => today() - days(daysAgo) + 10 * 3600

/** A time on the day `daysAgo` days back. It differs from day to day, so that demo records don't look alike. */
export const someTime = (daysAgo: number) => morning(daysAgo) + daysAgo * 7919 % days(0.5)

let lastId = 0

/**
 * A number above all that were given out before, even before a reset or a restart, and whatever the shop's clock says.
 * Phones remember the numbers they have seen.
 */
export function newId() {
  lastId = Math.max(Date.now(), lastId + 1)
  return lastId
}

const reading = () => ({ seconds: now(), time: new Date(now() * 1000).toISOString() })

glance('clock', 'The shop\'s clock.', reading)

function advance(seconds: number) {
  if (Number.isNaN(new Date((now() + seconds) * 1000).getTime())) refuse('This is no time.')
  clock.ahead += seconds
  return reading()
}

control('clock/advance', 'Moves the clock on, or back with a negative number.', { seconds: 3600 }, ({ seconds }) => advance(Math.floor(seconds)))

control('clock/set', 'Sets the clock to a time such as "2026-02-14T20:00:00+08:00"; it runs on from there.', { time: '' }, ({ time }) =>
  advance(Math.floor(Date.parse(time) / 1000) - now()))
