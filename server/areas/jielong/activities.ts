/** Chain orders: a neighbourhood orders together. Each member has a cart for it, and everybody sees who has bought what. */
import type { JielongBuyer } from '@/types/jielong'
import { orderStatus } from '@/types/order'
import { days, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { goodsById, type Ware } from '../goods/catalogue'
import type { Goods } from '../goods/listing'
import { pricesFor } from '../goods/prices'
import { allMembers, memberById } from '../member/members'
import { allOrders } from '../order/book'

const demoBuyers = [[104, 3], [122, 14], [103, 26], [123, 41], [104, 65], [121, 90], [104, 132]] as const

const chains = remember(() => {
  const members = allMembers().filter(({ username, member_type }) => username.startsWith('member') && member_type !== 1)
  return {
    activities: [
      {
        jielong_id: 1, jielong_name: '周五开黑零食团', desc: '群里一起下单，周五开黑前送到。付款后当天统一发货，不用凑单。',
        goods: [104, 122, 121, 123, 103, 125, 124], start_time: now(), end_time: now() + days(2), closed: false,
        early: demoBuyers.map(([goods_id, minutes], place) =>
          ({ member_id: members[place % members.length]!.member_id, goods_id, pay_time: now() - minutes * 60 })),
      },
      {
        jielong_id: 2, jielong_name: '桌面焕新团', desc: '', goods: [106, 152, 153], start_time: now() + days(1), end_time: now() + days(5), closed: false,
        early: [],
      },
    ],
  }
})
export type Activity = typeof chains.activities[number]

export const activityWith = (id: number) => chains.activities.find(({ jielong_id }) => jielong_id === id) ?? refuse('活动不存在')

export const statusOf = ({ start_time, end_time, closed }: Activity) => closed ? 3 : end_time <= now() ? 2 : start_time <= now() ? 1 : 0

export const goodsIn = ({ goods }: Activity): Goods[] => goods.map(id => goodsById(id)!).filter(({ on_sale }) => on_sale)

/** The price of a piece in a chain order. Members' own prices don't count there. */
export const priceIn = (ware: Ware) => pricesFor(ware).discount

/** Paid purchases in a chain order, the latest first. */
export function purchasesIn({ jielong_id, early }: Activity): { member_id: number, goods: number[], pay_time: number }[] {
  const paid = allOrders()
    .filter(({ promotion, times, order_status }) =>
      promotion?.type === 'jielong' && promotion.id === jielong_id && times[orderStatus.paid] && order_status !== orderStatus.closed)
    .map(({ member_id, times, lines }) => ({ member_id, pay_time: times[orderStatus.paid]!, goods: lines.map(({ goods_id }) => goods_id) }))
  return [...paid, ...early.map(({ member_id, goods_id, pay_time }) => ({ member_id, pay_time, goods: [goods_id] }))]
    .sort((one, other) => other.pay_time - one.pay_time)
}

export const buyersIn = (activity: Activity): JielongBuyer[] => purchasesIn(activity).map(({ member_id, goods, pay_time }) => {
  const { headimg = '', nickname = '' } = memberById(member_id) ?? {}
  const name = goodsById(goods[0]!)!.goods_name
  return { headimg, nickname, pay_time, order_name: goods.length > 1 ? `${name} 等 ${goods.length} 件` : name }
})

control('jielong/period', 'Lets a chain order begin and end in so many minutes, or closes it.', {
  jielong_id: 1, begins: 0, ends: 60, closed: ['no', 'yes'],
}, ({ jielong_id, begins, ends, closed }) => {
  Object.assign(activityWith(jielong_id), { start_time: now() + begins * 60, end_time: now() + ends * 60, closed: closed === 'yes' })
})
