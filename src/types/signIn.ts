/** Signing in once a day. */
import type { Flag } from './member'

/** The one for day 1 is given every day, the others besides on the day that a row of days reaches them. */
export interface SignReward {
  day: number
  point?: number
  growth?: number
}

export interface SignInEndpoints {
  '/api/membersignin/getSignStatus': { answer: { is_use: Flag } }
  /** Whether the member has signed in today. */
  '/api/membersignin/issign': { answer: Flag }
  '/api/membersignin/award': { answer: { cycle?: number, reward?: SignReward[] } }
  '/api/membersignin/signin': { answer: { point: number, growth: number } }
}
