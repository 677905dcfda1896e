/** The groups that a member has taken part in, and where the two kinds differ in what he finds there. */
import type { GroupStatus, PintuanMemberOrder } from '@/types/group'
import type { Query } from '../page/navigation'
import type { Route } from '../page/pageTable'
import { placesLeft } from './group'
import type { GroupKind } from './groupKinds'

export type GroupTab = GroupStatus | 'all'

interface OwnGroupKind {
  list: '/pintuan/api/order/page' | '/pinfan/api/order/page'
  record: '/pintuan/api/order/detail' | '/pinfan/api/order/detail'
  result: Route
  /** The page with all groups that the member has taken part in. */
  own: Route
  zone: Route
  tabs: GroupTab[]
  none: string
  toOrder: string
  facts: (group: PintuanMemberOrder) => string
  price: 'order_money' | 'pintuan_price'
  /** How many members are missing, or how the group has ended. */
  outcome: (group: PintuanMemberOrder, hasTime: boolean) => number | string
  /** How many members the page of the group shows. */
  faces: number
}

export const ownGroupKinds: Readonly<Record<GroupKind, OwnGroupKind>> = {
  pintuan: {
    list: '/pintuan/api/order/page',
    record: '/pintuan/api/order/detail',
    result: '/pages_promotion/pintuan/share',
    own: '/pages_promotion/pintuan/my_spell',
    zone: '/pages_promotion/pintuan/list',
    tabs: ['all', 2, 3, 1],
    none: '暂无拼团订单',
    toOrder: '查看详情',
    facts: ({ pintuan_num, group_num }) => `${pintuan_num}人团 · 已成团${group_num}件`,
    price: 'order_money',
    outcome(group) {
      const { pintuan_status, status } = group
      if (pintuan_status === 2) return placesLeft(group)
      if (pintuan_status === 3) return '恭喜您，拼团成功'
      if (pintuan_status === 1) return '很遗憾，拼团失败'
      return status === 1 ? '' : '活动已结束，很遗憾拼团失败'
    },
    faces: 5,
  },
  pinfan: {
    list: '/pinfan/api/order/page',
    record: '/pinfan/api/order/detail',
    result: '/pages_promotion/pinfan/share',
    own: '/pages_promotion/pinfan/my_rebate',
    zone: '/pages_promotion/pinfan/list',
    tabs: [2, 3, 1],
    none: '暂无拼团返利订单',
    toOrder: '查看订单详情',
    facts: ({ pintuan_num, group_num }) => `已团${group_num}次 · ${pintuan_num}人团`,
    price: 'pintuan_price',
    outcome: (group, hasTime) => hasTime ? placesLeft(group) || '拼团已成功' : '活动已结束',
    faces: Infinity,
  },
}

interface State {
  name: string
  colour?: string
}
const failed = '#FF4544'
export const groupStates: Readonly<Record<GroupTab, State>> = {
  all: { name: '全部' },
  2: { name: '拼团中', colour: '#FFA044' },
  3: { name: '拼团成功', colour: '#11BD64' },
  1: { name: '拼团失败', colour: failed },
}

/** The shop may leave out the list of members. */
export const readOwnGroup = (reply: PintuanMemberOrder): PintuanMemberOrder => ({ ...reply, member_list: reply.member_list ?? [] })

/** The tab of full groups also has those in which the member wasn't drawn. */
export const stateOf = ({ pintuan_status }: PintuanMemberOrder, tab: GroupTab): State | undefined =>
  tab === 3 && pintuan_status === 1 ? { name: '未抽中发货', colour: failed } : groupStates[pintuan_status]

interface Way {
  name: string
  route: Route
  query: Query
}

/** Where a member who wasn't drawn finds his reward; without a reward, his order. */
export function consolationOf({ order_id, reward_type, m_related_id, c_related_id }: PintuanMemberOrder): Way | undefined {
  if (m_related_id == null && c_related_id == null) return { name: '查看订单详情', route: '/pages_tool/order/detail', query: { order_id } }
  if (m_related_id != null && c_related_id != null) return undefined
  const related_id = m_related_id ?? c_related_id
  const name = '查看返利'
  switch (Number(reward_type)) {
    case 1:
    case 2: return { name, route: '/pages_tool/member/balance_detail', query: { related_id, from_type: 'pinfan' } }
    case 3: return { name, route: '/pages_tool/member/coupon', query: { related_id } }
    case 4: return { name, route: '/pages_tool/member/point_detail', query: { related_id, from_type: 'pinfan' } }
    default: return undefined
  }
}
