/** The shop server's clock. Everything that ends in the shop ends by it, whatever the phone's clock says. */
import { shallowRef } from 'vue'
import { now, ticks } from '@/shell/phone/clock'

/** Milliseconds by which times may differ because of a slow reply. A larger difference means that the phone's clock has been set. */
const TOLERANCE = 5000

/** How many milliseconds the server is ahead of the phone. A ref, so that countdowns are drawn anew when it changes. */
const lead = shallowRef<number>()

/** Milliseconds by which somebody has put the phone's clock back since the client began. */
let putBack = 0
let lastReading: { wall: number, ticks: number } | undefined
/** Whether the phone's clock has moved otherwise than its ticks since the server last told its time. */
let parted = false

/** The phone's time as if its clock had never been put back: then less time passes by the clock than by its ticks. */
function phoneNow(): number {
  const present = { wall: now(), ticks: ticks() }
  const lost = lastReading ? (present.ticks - lastReading.ticks) - (present.wall - lastReading.wall) : 0
  if (Math.abs(lost) > TOLERANCE) parted = true
  if (lost > TOLERANCE) putBack += lost
  lastReading = present
  return present.wall + putBack
}

/** Takes the server's time from a reply. It has aged on its way here, so the largest lead is the most exact one. */
export function hearServerTime(timestamp: number | string | undefined): void {
  if (!(Number(timestamp) > 0)) return
  const heard = Number(timestamp) * 1000 - phoneNow()
  parted = false
  if (lead.value === undefined || heard > lead.value || heard < lead.value - TOLERANCE) lead.value = heard
}

export const serverLead = () => lead.value ?? 0

/**
 * Milliseconds since the epoch; by the phone's clock until the server has told its own. Notes that the phone keeps take their time
 * from here, since its own clock may be set anew before they are read.
 */
export const serverNow = () => phoneNow() + serverLead()

/** The same in seconds. */
export const serverTime = () => Math.floor(serverNow() / 1000)

/** Whether the time may be wrong until the next reply: somebody has set the phone's clock, or the phone has slept, which looks the same. */
export function isTimeInDoubt(): boolean {
  phoneNow()
  return parted
}

/** Whether a moment is less than so many milliseconds away. It may lie ahead while the server has yet to tell its time. */
export const isRecent = (moment: number, span: number) => Math.abs(serverNow() - moment) < span
