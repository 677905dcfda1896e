/** Tells escorts of companion orders that they could take, and of refunds for those that they have. */
import { allOrders } from './book'
import { sendMessage } from '../chat/messages'
import { newId } from '../../desk/clock'
import { isFor, openOrdersFor } from './hall'
import { accountWith, allMembers, type Account } from '../member/members'
import { gameOf, hoursOf, serviceOf, type CompanionOrder, type Order } from './record'
import { switchesOf } from '../member/reminders'
import { shop } from '../../desk/shop'
import { push } from '../../desk/sockets'
import { writeNotice } from '../systemnotice/notices'

/** Tells every escort who could take an order that it has just been paid for. */
export function announce(order: CompanionOrder) {
  const { goods_dailian_id } = order.companion
  if (goods_dailian_id) {
    writeNotice(goods_dailian_id, { notice_type: 'designated_order_remind', title: '您有新的指定单', content: `${buyerOf(order)} 下单了${wishOf(order)}，请及时处理。` })
  }
  order.companion.notice = newId()
  for (const member of allMembers()) {
    if (member.member_type === 1 && isFor(order, member)) push(member.member_id, { type: 'escort_new_order', order: noticeOf(order) })
  }
}

/**
 * Tells the escort who has taken an order, or was chosen for it, what happens to its refund. The notice stays.
 * The message comes from the buyer or from the shop's customer service, and also reaches the escort's open pages.
 */
export function tellOfRefund(order: Order, title: string, text: string, from = 0) {
  const escort = order.companion?.dailian_id || order.companion?.goods_dailian_id
  if (!escort) return
  writeNotice(escort, { notice_type: 'designated_order_refund', title, content: `${buyerOf(order)} 的${wishOf(order)}：${text}` })
  sendMessage(from, escort, `${wishOf(order)}：${text}`)
}

const buyerOf = ({ member_id }: Order) => accountWith(member_id).nickname

const wishOf = (order: Order) => `「${serviceOf(order)}」${hoursOf(order.lines[0]!)} 小时`

const noticeOf = ({ companion }: CompanionOrder) => {
  const { category_id, category_name } = gameOf(companion)
  return { order_id: companion.notice, category_id, category_name, ...companion.goods_dailian_id && { type: 'designated' } }
}

/** With `reset` the list is empty. The escort's phone only wants the number of the newest notice, to ask from there on. */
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
