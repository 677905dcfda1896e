/** The shop server's clock: what runs out in the shop runs out by it, wherever the phone's clock stands. */
import { now } from '@/shell/clock'

/** A reply that took longer than this is rarer than a phone whose clock was put forward. */
const LATEST = 5000

/** Milliseconds that the server is ahead of the phone. */
let lead: number | undefined

/** Takes the time that a reply carries. It has aged on its way, so the one furthest ahead is the truest. */
export function hearServerTime(timestamp: number | string | undefined): void {
  if (!(Number(timestamp) > 0)) return
  const heard = Number(timestamp) * 1000 - now()
  if (lead === undefined || heard > lead || heard < lead - LATEST) lead = heard
}

/** Seconds since the epoch; by the phone's clock until the server has told its own. */
export const serverTime = () => Math.floor((now() + (lead ?? 0)) / 1000)
