/** The shop server's clock. Everything that ends in the shop ends by it, whatever the phone's clock says. */
import { shallowRef } from 'vue'
import { now } from '@/shell/phone/clock'

/** Milliseconds. A lead that has shrunk by more than this doesn't come from a slow reply: the phone's clock was put forward. */
const LATEST = 5000

/** How many milliseconds the server is ahead of the phone. A ref, so that countdowns are drawn anew when it changes. */
const lead = shallowRef<number>()

/** Takes the server's time from a reply. It has aged on its way here, so the largest lead is the most exact one. */
export function hearServerTime(timestamp: number | string | undefined): void {
  if (!(Number(timestamp) > 0)) return
  const heard = Number(timestamp) * 1000 - now()
  if (lead.value === undefined || heard > lead.value || heard < lead.value - LATEST) lead.value = heard
}

export const serverLead = () => lead.value ?? 0

/** Seconds since the epoch; by the phone's clock until the server has told its own. */
export const serverTime = () => Math.floor((now() + serverLead()) / 1000)
