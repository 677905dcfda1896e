/** Groups of buyers. One begins when its opener has paid, and ends when it is full or its time is over. */
import { groupStatus, type GroupStatus } from '@/types/group'
import { orderStatus } from '@/types/order'
import { newId, now } from '../../desk/clock'
import { duty } from '../../desk/duties'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { couponType } from '../coupon/couponTypes'
import { takeCoupon } from '../coupon/coupons'
import { accountWith, type Account } from '../member/members'
import { changeAccount } from '../memberaccount/ledger'
import { advance, allOrders } from '../order/book'
import { handOver } from '../order/deliver'
import { promotionKind } from '../order/promotions'
import type { Order } from '../order/record'
import { refundWhole } from '../orderrefund/refunds'
import type { GroupActivity } from './activities'
import { demoGroups } from './demoGroups'

export interface Group {
  group_id: number
  activity: GroupActivity
  size: number
  head_id: number
  /** Seconds; 0 while its opener has yet to pay. */
  begun: number
  end_time: number
  status: GroupStatus
  /** The members who got the goods, if lots decide. */
  winners?: number[]
  /** The rewards of the others, by order: an entry of the ledger, or a coupon. */
  rewards: Record<number, { m_related_id: number } | { c_related_id: number }>
}

const books = remember(() => ({ groups: demoGroups(), /** Members who win the next lots. */ lucky: [] as number[] }))

export const allGroups = () => books.groups.filter(({ begun }) => begun)
export const groupWith = (id: number) => allGroups().find(({ group_id }) => group_id === id) ?? refuse('该团不存在')
export const letWin = (members: number[]) => (books.lucky = members)

const { unpaid, paid, closed } = orderStatus
const { failed, forming, full } = groupStatus
const ordersOf = ({ group_id, activity }: Group) =>
  allOrders().filter(({ promotion }) => promotion?.id === group_id && promotion.type === activity.kind)

/** The paid orders of the group, the first one first, also those that were refunded later. */
export const membersOf = (group: Group) => ordersOf(group).filter(({ times }) => times[paid] !== undefined)
  .sort((one, other) => one.times[paid]! - other.times[paid]!)

/** The orders that hold a place in the group, also while they wait for their payment. */
const places = (group: Group) => ordersOf(group).filter(({ order_status }) => order_status !== closed)

/** The places of orders that wait for their payment. */
export const heldIn = (group: Group) => places(group).filter(({ order_status }) => order_status === unpaid)

/** Opens a group that begins with its first payment. */
export function openGroup(activity: GroupActivity, size: number, { member_id }: Account): Group {
  const group: Group = { group_id: newId(), activity, size, head_id: member_id, begun: 0, end_time: 0, status: forming, rewards: {} }
  books.groups.push(group)
  return group
}

export function mustBeOpenTo(group: Group, member: Account) {
  if (places(group).some(({ member_id }) => member_id === member.member_id)) refuse('您已参与该团')
  if (group.status !== forming) refuse(group.status === full ? '该团已满员，去开一个新团吧' : '该团已结束，去开一个新团吧')
  if (places(group).length >= group.size) refuse('该团名额已被占用，请稍后再试')
}

function join(order: Order) {
  const group = books.groups.find(({ group_id }) => group_id === order.promotion!.id)!
  if (!group.begun) {
    group.begun = now()
    group.end_time = Math.min(now() + group.activity.hours * 3600, group.activity.end_time)
  }
  if (membersOf(group).length === group.size) fill(group)
}

function fill(group: Group) {
  group.status = full
  const orders = membersOf(group)
  const { lots } = group.activity
  if (!lots) return orders.forEach(handOver)
  const drawn = orders.map(({ member_id }) => ({ member_id, lot: books.lucky.includes(member_id) ? -1 : Math.random() }))
    .sort((one, other) => one.lot - other.lot)
  group.winners = drawn.slice(0, lots.winners).map(({ member_id }) => member_id)
  for (const order of orders) {
    if (group.winners.includes(order.member_id)) {
      handOver(order)
      continue
    }
    refundWhole(order, '未拼中，自动退款')
    group.rewards[order.order_id] = reward(order, lots)
  }
}

const accounts = { 1: 'balance', 2: 'balance_money', 4: 'point' } as const

function reward({ member_id, order_id, lines }: Order, { reward_type, reward_type_num }: NonNullable<GroupActivity['lots']>) {
  if (reward_type === 3) return { c_related_id: takeCoupon(couponType(1)!, accountWith(member_id)).coupon_id }
  changeAccount({
    member_id, account_type: accounts[reward_type], account_data: reward_type === 4 ? reward_type_num : reward_type_num * 100,
    from_type: 'pinfan', remark: `${lines[0]!.goods_name} 未拼中奖励`, type_tag: order_id, related_id: order_id,
  })
  return { m_related_id: order_id }
}

/** Ends a group whose time is over: unpaid orders close, and paid ones are refunded. */
function runOut(group: Group) {
  group.status = failed
  for (const order of places(group)) {
    if (order.order_status === unpaid) advance(order, closed, group.end_time)
    else refundWhole(order, '未成团，自动退款')
  }
}

duty(() => {
  for (const group of allGroups()) if (group.status === forming && Math.min(group.end_time, group.activity.end_time) <= now()) runOut(group)
})

const groupOf = ({ promotion }: Order) => books.groups.find(({ group_id }) => group_id === promotion!.id)!
const isPaid = ({ times }: Order) => times[paid] !== undefined

for (const [kind, name] of [['pintuan', '拼团'], ['pinfan', '拼团返利']] as const) {
  promotionKind(kind, {
    name,
    paid: join,
    state(order) {
      const { status, winners } = groupOf(order)
      if (!isPaid(order)) return ''
      if (winners && !winners.includes(order.member_id)) return '未拼中'
      return { [failed]: '拼团失败', [forming]: '拼团中', [full]: winners ? '已拼中' : '拼团成功' }[status]
    },
    waits: order => groupOf(order).status === forming,
  })
}
