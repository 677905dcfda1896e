/** How escorts learn of companion orders that they could take. */
import { allOrders } from './book'
import { newId } from '../../desk/clock'
import { isFor, openOrdersFor } from './hall'
import { allMembers, type Account } from '../member/members'
import { gameOf, type CompanionOrder } from './record'
import { switchesOf } from '../member/reminders'
import { shop } from '../../desk/shop'
import { push } from '../../desk/sockets'

/** The order has just been paid for: whoever could take it is told. */
export function announce(order: CompanionOrder) {
  order.companion.notice = newId()
  for (const member of allMembers()) {
    if (member.member_type === 1 && isFor(order, member)) push(member.member_id, { type: 'escort_new_order', order: noticeOf(order) })
  }
}

const noticeOf = ({ companion }: CompanionOrder) => {
  const { category_id, category_name } = gameOf(companion)
  return { order_id: companion.notice, category_id, category_name, ...companion.goods_dailian_id && { type: 'designated' } }
}

/** With `reset` the escort only asks where the notices stand now. */
shop.forEscort('/api/order/voiceRemindCheck', (form, escort) => {
  const heard = form.number('reset') ? Infinity : form.number('last_order_id')
  const unheard = openOrdersFor(escort).filter(order => order.companion.notice > heard && wants(escort, order)).map(noticeOf).reverse()
  const list = unheard.slice(0, form.number('limit') || 10)
  const newest = Math.max(...allOrders().map(({ companion }) => companion?.notice ?? 0))
  return { list, max_order_id: unheard.length > list.length ? list.at(-1)!.order_id : newest }
})

const wants = (escort: Account, { companion }: CompanionOrder) => companion.goods_dailian_id
  ? escort.designated_voice_remind
  : escort.escort_order_remind && switchesOf(escort)[companion.category_id] === 1
