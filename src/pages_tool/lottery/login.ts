import { endedLogin } from '@/common/request'
import { refuseLogin } from '@/store/state'
import type { ApiResponse } from '@/types/api'

/** The lottery has a number of its own for a login that has ended. */
const NOT_LOGGED_IN = -2

/** Whether that is what a refusal says; the member is told so by itself. */
export function asksForLogin(reply: ApiResponse): boolean {
  if (reply.code === NOT_LOGGED_IN) refuseLogin()
  return reply.code === NOT_LOGGED_IN || endedLogin(reply)
}
