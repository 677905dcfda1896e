import type { Reply } from '@/common/ask'
import { refuseLogin } from '@/store/state'

/** The lottery has a number of its own for a login that has ended. */
const NOT_LOGGED_IN = -2

/** Whether the member hears of a refusal by itself: his login has ended, or the shop has closed. */
export function isTold(reply: Reply): boolean {
  if (reply.outcome !== 'refused') return false
  if (reply.code === NOT_LOGGED_IN) refuseLogin()
  return reply.told || reply.code === NOT_LOGGED_IN
}
