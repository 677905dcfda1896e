/** Which escorts of a game took the most orders. */
import type { RankedEscort, RankPeriod } from '@/types/rank'
import { orderStatus } from '@/types/order'
import { days, midnight, now, timeText } from '../../desk/clock'
import { shop } from '../../desk/shop'
import { skillOf } from '../goods/catalogue'
import { games } from '../goodscategory/games'
import { accountWith } from '../member/members'
import { companionOrders } from '../order/hall'

/** When a period has begun, in the shop's time zone. */
function beginOf(period: RankPeriod): number {
  const today = timeText(now()).slice(0, 10)
  switch (period) {
    case 'day': return midnight(today)
    case 'week': return midnight(today) - days((new Date(today).getUTCDay() + 6) % 7)
    case 'month': return midnight(`${today.slice(0, 7)}-01`)
    case 'total': return 0
  }
}

shop.forAnyone('/api/rank/escort', form => {
  const { category_id, category_name } = form.pick('category_id', games)
  const begin = beginOf(form.text('period') as RankPeriod)
  const taken = companionOrders().filter(({ companion, order_status, times }) =>
    companion.category_id === category_id && order_status !== orderStatus.closed && times[orderStatus.taken]! >= begin)

  const ranking = [...new Set(taken.map(({ companion }) => companion.dailian_id))].map((dailian_id): Omit<RankedEscort, 'rank'> => {
    const { headimg, nickname, sex, birthday } = accountWith(dailian_id)
    const orders = taken.filter(({ companion }) => companion.dailian_id === dailian_id)
    const complete_count = orders.filter(({ order_status }) => order_status === orderStatus.completed).length
    return {
      dailian_id, goods_id: skillOf(dailian_id, category_id), avatar: headimg, nickname, sex, age: ageOf(birthday),
      order_count: orders.length, complete_count, in_progress_count: orders.length - complete_count,
    }
  }).sort((one, other) => other.order_count - one.order_count || other.complete_count - one.complete_count)

  return { category: { category_id, category_name }, ranking: ranking.slice(0, form.number('limit') || 10).map((row, at) => ({ rank: at + 1, ...row })) }
})

const ageOf = (birthday: number) => birthday ? Math.floor((now() - birthday) / days(365.25)) : 0
