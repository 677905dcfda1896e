/** How escorts learn of companion orders that they could take. */
import type { EscortNewOrder } from '@/types/escortOrder'
import type { CategorySwitches } from '@/types/member'
import { allMembers, type Account } from '../member/members'
import { remember } from '../../desk/memory'
import { push } from '../../desk/sockets'

export interface OrderNotice extends EscortNewOrder {
  /** Order ids grow with time. */
  order_id: number
}

/** The notices of the orders that still wait; `escort` is the only one told, 0 when all are. */
const waiting = remember(() => ({ notices: [] as { notice: OrderNotice, escort: number }[], newest: 0 }))

/** Tells every escort of an order that has just been paid, or only the one whom the buyer chose. */
export function announceOrder(notice: OrderNotice, escort = 0) {
  waiting.notices.push({ notice, escort })
  waiting.newest = Math.max(waiting.newest, notice.order_id)
  for (const { member_id, member_type } of allMembers()) {
    if (member_type === 1 && (!escort || member_id === escort)) push(member_id, { type: 'escort_new_order', order: notice })
  }
}

/** The order is taken or closed: nobody needs to hear of it any more. */
export function withdrawNotice(orderId: number) {
  waiting.notices = waiting.notices.filter(({ notice }) => notice.order_id !== orderId)
}

export const newestOrder = () => waiting.newest

/** Orders after `orderId` that this escort wants to be told of, oldest first. */
export const noticesAfter = (orderId: number, escort: Account): OrderNotice[] => waiting.notices
  .filter(({ notice, escort: chosen }) => notice.order_id > orderId
    && (chosen ? chosen === escort.member_id && escort.designated_voice_remind : wantsGame(escort, notice)))
  .map(({ notice }) => notice)

export const switchesOf = (escort: Account): CategorySwitches => JSON.parse(String(escort.category_voice_remind) || '{}')

function wantsGame(escort: Account, { category_id = '' }: OrderNotice) {
  const switches = switchesOf(escort)
  return escort.escort_order_remind && String(category_id).split(',').some(id => switches[id] === 1)
}
