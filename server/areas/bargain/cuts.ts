/** The cuts that members have begun, and how far their friends have come. */
import { orderStatus } from '@/types/order'
import type { CutStatus } from '@/types/bargain'
import { newId, now } from '../../desk/clock'
import { control, glance } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { wareById, type Ware } from '../goods/catalogue'
import { priceFor } from '../goods/prices'
import { keepPieces, stockOf } from '../goods/selling'
import { allMembers, memberById, ownOf, type Account } from '../member/members'
import { allOrders } from '../order/book'
import type { Order } from '../order/record'
import { activityWith, isRunning, type Activity } from './activities'

export interface Cut {
  launch_id: number
  member_id: number
  bargain_id: number
  sku_id: number
  /** The price at the start, in cents. */
  price: number
  /** Cents that the member has cut without friends. */
  own: number
  helps: Help[]
  start_time: number
  end_time: number
}

export interface Help {
  member_id: number
  cents: number
  time: number
}

/** Help from several friends, one after the other. They are demo members without a login. */
const helped = (hoursAgo: number, ...cents: number[]): Help[] =>
  cents.map((cents, i) => ({ member_id: 1006 + i, cents, time: now() - Math.round((hoursAgo - i * 0.7) * 3600) }))

const demoCut = (launch_id: number, bargain_id: number, sku_id: number, hoursAgo: number, hours: number, ...cents: number[]): Cut => ({
  launch_id, member_id: 1001, bargain_id, sku_id, price: priceFor(wareById(sku_id)!), own: 0, helps: helped(hoursAgo - 0.2, ...cents),
  start_time: now() - hoursAgo * 3600, end_time: now() + (hours - hoursAgo) * 3600,
})

const launched = remember(() => ({
  cuts: [
    demoCut(1, 2, 1031, 4, 24, 12_30, 8_50, 3_20),
    demoCut(2, 6, 1511, 80, 24, 11_20, 6_40),
    demoCut(3, 5, 1051, 15, 24, 31_80, 18_60, 25_40, 13_90, 20_30),
  ],
}))

export const wareOf = ({ sku_id }: Cut) => wareById(sku_id)!
const floorOf = ({ bargain_id }: Cut) => activityWith(bargain_id).floor
export const priceNow = ({ price, own, helps }: Cut) => price - own - helps.reduce((sum, { cents }) => sum + cents, 0)
const isAtFloor = (cut: Cut) => priceNow(cut) <= floorOf(cut)

/** The order by which the cut was bought. An order that closed unpaid doesn't count. */
export const orderOf = ({ launch_id }: Cut): Order | undefined => allOrders().find(({ promotion, order_status, times }) =>
  promotion?.type === 'bargain' && promotion.id === launch_id && (order_status !== orderStatus.closed || times[orderStatus.paid]))

export function statusOf(cut: Cut): CutStatus {
  if (isAtFloor(cut)) return 1
  return cut.end_time <= now() || !isRunning(activityWith(cut.bargain_id)) || orderOf(cut) ? 2 : 0
}

export const allCuts = (): readonly Cut[] => launched.cuts
export const cutWith = (id: number) => launched.cuts.find(({ launch_id }) => launch_id === id) ?? refuse('砍价不存在')

/** The member's cuts with which friends can still help. */
export const runningCutsOf = (member: Account | undefined) => member ? ownOf(member, launched.cuts).filter(cut => statusOf(cut) === 0) : []

/** The cut that a member still has in this activity: it runs, or the member has yet to buy or to pay. Nobody has two. */
export const presentCut = (member: Account, activity: Activity) => isRunning(activity)
  ? ownOf(member, launched.cuts).find(cut => cut.bargain_id === activity.bargain_id
    && (orderOf(cut)?.order_status ?? orderStatus.unpaid) === orderStatus.unpaid && (orderOf(cut) || statusOf(cut) !== 2))
  : undefined

/** Once a cut has reached its floor, a piece is kept for the member who has begun it. */
keepPieces(({ sku }) => launched.cuts
  .filter(cut => cut.sku_id === sku.sku_id && isAtFloor(cut) && isRunning(activityWith(cut.bargain_id)) && !orderOf(cut)).length)

/** Pieces that the activity has left. */
export function stockIn({ bargain_id, supply }: Activity, ware: Ware): number {
  const taken = launched.cuts.filter(cut => cut.bargain_id === bargain_id && cut.sku_id === ware.sku.sku_id)
    .filter(cut => orderOf(cut) ? orderOf(cut)!.order_status !== orderStatus.closed : isAtFloor(cut))
  return Math.max(0, Math.min(supply - taken.length, stockOf(ware)))
}

/** Some friends cut more than others. */
const luck = [1.35, 0.8, 1.1, 0.65, 0.95]

/** The cents that the next friend cuts. The last friend cuts all that is left. */
function nextShare(cut: Cut): number {
  const left = priceNow(cut) - floorOf(cut)
  const friends = activityWith(cut.bargain_id).friends - cut.helps.length
  return friends <= 1 ? left : Math.min(left, Math.max(1, Math.round(left / friends * luck[cut.helps.length % luck.length]!)))
}

export function launch(member: Account, activity: Activity, ware: Ware): Cut {
  const present = presentCut(member, activity)
  if (present) return present
  if (!isRunning(activity)) refuse('活动已结束')
  if (stockIn(activity, ware) <= 0) refuse('商品已售罄')
  const price = priceFor(ware)
  const cut: Cut = {
    launch_id: newId(), member_id: member.member_id, bargain_id: activity.bargain_id, sku_id: ware.sku.sku_id, price,
    own: activity.ownFirst ? Math.round((price - activity.floor) / (activity.friends + 1)) : 0,
    helps: [], start_time: now(), end_time: Math.min(now() + activity.hours * 3600, activity.end_time),
  }
  launched.cuts.push(cut)
  return cut
}

/** Cuts the price for a friend. A friend who asks again, because the answer was lost, gets the same answer. */
export function help(cut: Cut, { member_id }: Account): Help {
  const before = cut.helps.find(help => help.member_id === member_id)
  if (before) return before
  if (cut.member_id === member_id) refuse('不能给自己帮砍，快去邀请好友吧')
  if (isAtFloor(cut)) refuse('已经砍到最低价啦')
  if (statusOf(cut) !== 0) refuse('砍价已结束')
  if (stockIn(activityWith(cut.bargain_id), wareOf(cut)) <= 0) refuse('商品已售罄')
  const help = { member_id, cents: nextShare(cut), time: now() }
  cut.helps.push(help)
  return help
}

export const personOf = ({ member_id }: { member_id: number }) => {
  const { nickname = '', headimg = '' } = memberById(member_id) ?? {}
  return { nickname, headimg }
}

glance('bargain', 'The cuts that members have begun.', () => launched.cuts.map(cut => ({
  ...cut, owner: personOf(cut).nickname, now: moneyText(priceNow(cut)), status: statusOf(cut), order_id: orderOf(cut)?.order_id ?? 0,
})))

control('bargain/help', 'Lets so many demo members help with the latest cut, or with the cut of this number.', { friends: 1, launch_id: 0 }, ({ friends, launch_id }) => {
  const cut = launch_id ? cutWith(launch_id) : launched.cuts.at(-1)!
  const free = allMembers().filter(({ username, member_id }) => username === `member${member_id}` && !cut.helps.some(help => help.member_id === member_id))
  return free.slice(0, friends).map(friend => moneyText(help(cut, friend).cents))
})
