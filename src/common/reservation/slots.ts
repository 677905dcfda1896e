/** The days and times that a store can be reserved for. Days are texts such as "2026-03-05", times such as "10:00". */
import { DAY_IN_SECONDS } from '../values/spans'
import { getTimeStr, timeStampTurnTime, WEEKDAYS } from '../values/time'

export interface SlotRules {
  /** The first slot of a day, and the last one that may begin. */
  beginTime: string
  endTime: string
  /** Hours from one slot to the next. */
  timeInterval: number | string
  /** Closed weekdays by name. */
  disableWeek: readonly string[]
  /** Whole hours from now to the earliest slot. */
  advanceTime: number | string
  /** Taken already, such as "2026-03-05 10:00:00". */
  appointTime: readonly string[]
  /** A stretch without service, such as from "03-05 12:00" to "03-05 14:00". */
  disableTimeSlot: { begin_time?: string, end_time?: string }
}

export interface Slot {
  time: string
  disable: boolean
}

/** The moment in seconds. `day` and `time` are in the phone's time zone. */
export const momentOf = (day: string, time: string) => Date.parse(`${day}T${time}`) / 1000

export const dayOf = (seconds: number) => timeStampTurnTime(seconds, 'Y-m-d')
export const weekdayOf = (day: string) => WEEKDAYS[new Date(momentOf(day, '12:00') * 1000).getDay()]!
export const dayAfter = (day: string, count: number) => dayOf(momentOf(day, '12:00') + count * DAY_IN_SECONDS)

/** Minutes after midnight; NaN for what is no time. */
const minutesOf = (time: string) => /^\d\d:\d\d/.test(time) ? Number(time.slice(0, 2)) * 60 + Number(time.slice(3, 5)) : NaN

/** `now` in seconds. */
export function slotsOf(day: string, rules: SlotRules, now: number): Slot[] {
  const [first, last] = [minutesOf(rules.beginTime), minutesOf(rules.endTime)]
  const interval = Number(rules.timeInterval) * 60
  if (!(interval >= 1)) return []
  const earliest = now + Math.trunc(Number(rules.advanceTime) || 0) * 3600
  const { begin_time, end_time } = rules.disableTimeSlot
  const isClosed = rules.disableWeek.includes(weekdayOf(day))
  const slots: Slot[] = []
  for (let minutes = first; minutes <= last; minutes += interval) {
    const time = getTimeStr(minutes * 60)
    const within = `${day.slice(5)} ${time}`
    slots.push({
      time,
      disable: isClosed || momentOf(day, time) <= earliest || rules.appointTime.some(taken => taken.startsWith(`${day} ${time}`))
        || Boolean(begin_time && end_time && begin_time <= within && within <= end_time),
    })
  }
  return slots
}
