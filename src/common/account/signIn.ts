/** The days of a sign-in cycle, and what each of them brings. */
import type { SignReward } from '@/types/signIn'

export const SHOWN_DAYS = 7

/** Up to seven days around the member's row of `signed` days: the first week, then the days just behind and before him. */
export function showSignDays(signed: number, cycle: number): number[] {
  let [first, last] = [1, SHOWN_DAYS]
  if (signed >= 6) {
    first = signed - 5
    if (cycle > signed) last = signed + 1
  }
  if (signed === cycle) [first, last] = [signed - 6, signed]
  return Array.from({ length: Math.max(0, cycle) }, (_, index) => index + 1).filter(day => day >= first && day <= last)
}

const pointsOf = (reward: SignReward | undefined) => Number(reward?.point) || 0

/** Every day brings the daily reward, and the day that a further one names brings that besides. */
export const pointsOn = (day: number, rewards: SignReward[]) => rewards
  .filter(reward => reward.day === 1 || reward.day === day)
  .reduce((sum, reward) => sum + pointsOf(reward), 0)
