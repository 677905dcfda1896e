import type { Reply } from '@/common/ask'
import { refuseLogin } from '@/store/state'

/** The lottery has a number of its own for a login that has ended. */
const NOT_LOGGED_IN = -2

/** Whether a refusal needs no words from the page: the member hears anyway that his login has ended, or that the shop has closed. */
export function isTold(reply: Reply): boolean {
  if (reply.outcome !== 'refused') return false
  if (reply.code === NOT_LOGGED_IN) refuseLogin()
  return reply.told || reply.code === NOT_LOGGED_IN
}
