/** The ranking of a game's escorts, by the orders that they have taken. */
import type { RankedEscort, RankPeriod } from '@/types/rank'
import { days, midnight, now, timeText } from '../../desk/clock'
import { shop } from '../../desk/shop'
import { skillOf } from '../goods/catalogue'
import { games } from '../goodscategory/games'
import { allMembers } from '../member/members'
import { takenSince } from './taken'

/** The start of a period, in the shop's time zone. */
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
  const ranking = allMembers().filter(({ member_type }) => member_type).map(({ member_id, headimg, nickname, sex, birthday }): Omit<RankedEscort, 'rank'> => {
    const { all, completed } = takenSince(begin, member_id, category_id)
    return {
      dailian_id: member_id, goods_id: skillOf(member_id, category_id), avatar: headimg, nickname, sex, age: ageOf(birthday),
      order_count: all, complete_count: completed, in_progress_count: all - completed,
    }
  }).filter(({ order_count }) => order_count)
    .sort((one, other) => other.order_count - one.order_count || other.complete_count - one.complete_count)

  return { category: { category_id, category_name }, ranking: ranking.slice(0, form.number('limit') || 10).map((row, at) => ({ rank: at + 1, ...row })) }
})

const ageOf = (birthday: number) => birthday ? Math.floor((now() - birthday) / days(365.25)) : 0
