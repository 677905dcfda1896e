/** Signing in once a day. */
import type { Flag } from './member'

/** The reward for day 1 is given every day. The others come on top when a member has signed in on so many days in a row. */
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
