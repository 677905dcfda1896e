/** The orders that an escort has not heard of yet. */
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { newestOrder, noticesAfter } from './orderNotices'

/** With `reset` the escort only asks where the orders stand now. */
shop.forMember('/api/order/voiceRemindCheck', (form, escort) => {
  if (escort.member_type !== 1) refuse('仅陪玩师可用')
  const unheard = form.number('reset') ? [] : noticesAfter(form.number('last_order_id'), escort)
  const list = unheard.slice(0, form.number('limit') || 10)
  return { list, max_order_id: unheard.length > list.length ? list.at(-1)?.order_id : newestOrder() }
})
