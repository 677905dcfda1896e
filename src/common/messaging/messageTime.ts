import { serverTime } from '../serverClock'
import { DAY_IN_SECONDS } from '../values/spans'
import { timeStampTurnTime } from '../values/time'

/** The time of a message, as short as it stays clear. `precise` adds the hour to earlier days. */
export function messageTime(seconds: number, precise = false): string {
  if (!(seconds > 0)) return ''
  const [now, hour] = [serverTime(), timeStampTurnTime(seconds, 'H:i')]
  const day = (moment: number) => timeStampTurnTime(moment, 'Y-m-d')
  if (day(seconds) === day(now)) return hour
  const isThisYear = day(seconds).slice(0, 4) === day(now).slice(0, 4)
  const name = day(seconds) === day(now - DAY_IN_SECONDS) ? '昨天' : timeStampTurnTime(seconds, isThisYear ? 'm-d' : 'Y-m-d')
  return precise ? `${name} ${hour}` : name
}
