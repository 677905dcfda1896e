/** The shop server's clock: what runs out in the shop runs out by it, wherever the phone's clock stands. */
import { shallowRef } from 'vue'
import { now } from '@/shell/phone/clock'

/** A reply that took longer than this is rarer than a phone whose clock was put forward. */
const LATEST = 5000

/** Milliseconds that the server is ahead of the phone. What is drawn by the time is drawn anew when this changes. */
const lead = shallowRef<number>()

/** Takes the time that a reply carries. It has aged on its way, so the one furthest ahead is the truest. */
export function hearServerTime(timestamp: number | string | undefined): void {
  if (!(Number(timestamp) > 0)) return
  const heard = Number(timestamp) * 1000 - now()
  if (lead.value === undefined || heard > lead.value || heard < lead.value - LATEST) lead.value = heard
}

export const serverLead = () => lead.value ?? 0

/** Seconds since the epoch; by the phone's clock until the server has told its own. */
export const serverTime = () => Math.floor((now() + serverLead()) / 1000)
