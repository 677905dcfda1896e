import type { Reply } from '@/common/ask'
import { refuseLogin } from '@/store/state'

/** The lottery's own code for a login that has ended. */
const NOT_LOGGED_IN = -2

/** Whether the page needn't explain a refusal. The member is told anyway that the login has ended, or that the shop has closed. */
export function isTold(reply: Reply): boolean {
  if (reply.outcome !== 'refused') return false
  // The request service doesn't know this code, so the ended login is reported here.
  if (reply.code === NOT_LOGGED_IN) refuseLogin()
  return reply.told || reply.code === NOT_LOGGED_IN
}
