/** How escorts learn of companion orders that they could take. */
import { allOrders } from './book'
import { newId } from '../../desk/clock'
import { isFor, openOrdersFor } from './hall'
import { accountWith, allMembers, type Account } from '../member/members'
import { gameOf, hoursOf, type CompanionOrder, type Order } from './record'
import { switchesOf } from '../member/reminders'
import { shop } from '../../desk/shop'
import { push } from '../../desk/sockets'
import { writeNotice } from '../systemnotice/notices'

/** The order has just been paid for: whoever could take it is told. */
export function announce(order: CompanionOrder) {
  writeToEscort(order, 'remind', '您有新的指定单', buyer => `${buyer} 下单了${serviceOf(order)}，请及时处理。`)
  order.companion.notice = newId()
  for (const member of allMembers()) {
    if (member.member_type === 1 && isFor(order, member)) push(member.member_id, { type: 'escort_new_order', order: noticeOf(order) })
  }
}

export const announceRefund = (order: Order, reason: string) =>
  writeToEscort(order, 'refund', '买家申请退款', buyer => `${buyer} 申请退款：${serviceOf(order)}，原因：${reason}`)

/** Writes to the escort whom the buyer has chosen. An order for whoever comes first has none. */
function writeToEscort({ member_id, companion }: Order, event: 'remind' | 'refund', title: string, text: (buyer: string) => string) {
  if (!companion?.goods_dailian_id) return
  writeNotice(companion.goods_dailian_id, { notice_type: `designated_order_${event}`, title, content: text(accountWith(member_id).nickname) })
}

const serviceOf = ({ lines }: Order) => `「${lines[0]!.goods_name}」${hoursOf(lines[0]!)} 小时`

const noticeOf = ({ companion }: CompanionOrder) => {
  const { category_id, category_name } = gameOf(companion)
  return { order_id: companion.notice, category_id, category_name, ...companion.goods_dailian_id && { type: 'designated' } }
}

/** With `reset` there is no list, only the number of the newest notice: the escort's phone asks from there on. */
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
