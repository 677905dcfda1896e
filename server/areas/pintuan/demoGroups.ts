/** Groups that waited for friends before the shop opened. */
import { groupStatus } from '@/types/group'
import { orderStatus } from '@/types/order'
import { now } from '../../desk/clock'
import { allMembers } from '../member/members'
import { enter } from '../order/book'
import { newGoodsOrder } from '../order/goodsOrders'
import { activitiesOf, groupPrice, waresFor, type GroupKind } from './activities'
import type { Group } from './groups'

const rows: [kind: GroupKind, pintuan_id: number, size: number, members: string[], minutesAgo: number][] = [
  ['pintuan', 1, 5, ['糖炒栗子', '云上旅人', '青柠不酸'], 300],
  ['pintuan', 1, 3, ['山野来信', '半糖去冰'], 95],
  ['pintuan', 2, 2, ['橘子汽水'], 20],
  ['pintuan', 5, 5, ['拾光者', '不吃香菜', '南巷有猫', '凌晨两点半'], 640],
  ['pintuan', 8, 8, ['2046', '阿肆同学', '今天也要早睡', '晚风吹过夏', '橘子汽水', '糖炒栗子'], 410],
  ['pinfan', 1, 3, ['凌晨两点半', '拾光者'], 130],
  ['pinfan', 2, 5, ['青柠不酸', '山野来信'], 60],
]

/** Numbered from 1, with their orders in the book. */
export const demoGroups = (): Group[] => rows.map(([kind, pintuan_id, size, names, minutesAgo], index) => {
  const activity = activitiesOf(kind).find(one => one.pintuan_id === pintuan_id)!
  const [ware] = waresFor(activity)
  const begun = now() - minutesAgo * 60
  const members = names.map(name => allMembers().find(({ nickname }) => nickname === name)!)
  members.forEach((member, place) => {
    const order = newGoodsOrder(member, [{ ware: ware!, num: 1 }])
    const price = groupPrice(activity, ware!, size, !place)
    const time = begun + place * 420
    order.lines[0]!.price = order.pay_money = order.purchase!.money.goods = price
    enter({
      ...order, order_id: 501 + index * 10 + place, promotion: { type: kind, id: index + 1 }, order_status: orderStatus.paid,
      times: { [orderStatus.unpaid]: time - 60, [orderStatus.paid]: time },
    })
  })
  return {
    group_id: index + 1, activity, size, head_id: members[0]!.member_id, begun, end_time: begun + activity.hours * 3600, status: groupStatus.forming,
    rewards: {},
  }
})
