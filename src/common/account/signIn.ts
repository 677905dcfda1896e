/** The days of a sign-in cycle, and what each of them brings. */
import type { SignReward } from '@/types/signIn'

const SHOWN_DAYS = 7

/**
 * The days of the cycle to show to a member who has signed in `signed` days in a row, seven at most: the first week, later the
 * days around the last sign-in.
 */
export function showSignDays(signed: number, cycle: number): number[] {
  let [first, last] = [1, SHOWN_DAYS]
  if (signed >= 6) {
    first = signed - 5
    if (cycle > signed) last = signed + 1
  }
  if (signed === cycle) [first, last] = [signed - 6, signed]
  return Array.from({ length: Math.max(0, cycle) }, (_, index) => index + 1).filter(day => day >= first && day <= last)
}

const pointsOf = (reward: SignReward | undefined) => reward?.point || 0

/** The points for a day: the daily reward, which the shop lists as day 1, and whatever it lists for this very day. */
export const pointsOn = (day: number, rewards: SignReward[]) => rewards
  .filter(reward => reward.day === 1 || reward.day === day)
  .reduce((sum, reward) => sum + pointsOf(reward), 0)
