/** How many orders escorts have taken. The ranking and the category page both count here. */
import { orderStatus } from '@/types/order'
import { days, now } from '../../desk/clock'
import { remember } from '../../desk/memory'
import { allGoods } from '../goods/catalogue'
import { ordersTakenBy } from '../order/hall'

const shop = remember(() => ({ opened: now() }))

/** Orders from before the shop opened count as spread evenly over this time. */
const BEFORE = days(120)

/** The orders that an escort has taken since `begin`, in one game or in all of them. */
export function takenSince(begin: number, dailian_id: number, game = 0) {
  const share = Math.min(1, Math.max(0, (shop.opened - begin) / BEFORE))
  const earlier = allGoods()
    .filter(goods => goods.skill && goods.dailian_id === dailian_id && (!game || goods.category_id === game))
    .reduce((sum, { sale_num }) => sum + Math.floor(sale_num * share), 0)
  const orders = ordersTakenBy({ member_id: dailian_id }).filter(({ companion, order_status, times }) =>
    (!game || companion.category_id === game) && order_status !== orderStatus.closed && times[orderStatus.taken]! >= begin)
  const completed = earlier + orders.filter(({ order_status }) => order_status === orderStatus.completed).length
  return { all: earlier + orders.length, completed }
}
