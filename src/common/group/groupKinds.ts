/** The differences between the two kinds of buying in groups, beside their rows in `detailKinds` and `buyTypes`. */
import { groupStatus, type GroupStatus, type PintuanMemberOrder } from '@/types/group'
import type { Route } from '../page/pageTable'
import { placesLeft } from './group'

export type GroupKind = 'pintuan' | 'pinfan'
export type GroupTab = GroupStatus | 'all'

interface Kind {
  id: `${GroupKind}_id`
  page: Route
  lists: '/pintuan/api/pintuangroup/lists' | '/pinfan/api/pinfangroup/lists'
  info: '/pintuan/api/pintuangroup/info' | '/pinfan/api/pinfangroup/info'
  name: string
  size: string
  /** Whether other groups are offered, too, while a friend's group waits for the visitor. */
  showsOthers: boolean
  /** Whether an invited visitor joins by tapping a free place of the group. Otherwise they use the button that opens groups. */
  joinsByPlace: boolean
  /** The groups that a member has taken part in. */
  own: {
    page: Route
    list: `/${GroupKind}/api/order/page`
    record: `/${GroupKind}/api/order/detail`
    result: Route
    zone: Route
    tabs: GroupTab[]
    none: string
    toOrder: string
    facts: (group: PintuanMemberOrder) => string
    price: 'order_money' | 'pintuan_price'
    /** How many members are missing, or how the group has ended. */
    outcome: (group: PintuanMemberOrder, hasTime: boolean) => number | string
    /** How many members the pages of the group and of the invitation to it show. */
    faces: number
  }
}

export const groupKinds: Readonly<Record<GroupKind, Kind>> = {
  pintuan: {
    id: 'pintuan_id',
    page: '/pages_promotion/pintuan/detail',
    lists: '/pintuan/api/pintuangroup/lists',
    info: '/pintuan/api/pintuangroup/info',
    name: '拼团优惠',
    size: '人团',
    showsOthers: false,
    joinsByPlace: true,
    own: {
      page: '/pages_promotion/pintuan/my_spell',
      list: '/pintuan/api/order/page',
      record: '/pintuan/api/order/detail',
      result: '/pages_promotion/pintuan/share',
      zone: '/pages_promotion/pintuan/list',
      tabs: ['all', groupStatus.forming, groupStatus.full, groupStatus.failed],
      none: '暂无拼团订单',
      toOrder: '查看详情',
      facts: ({ pintuan_num, group_num }) => `${pintuan_num}人团 · 已成团${group_num}件`,
      price: 'order_money',
      outcome(group) {
        const { pintuan_status, status } = group
        if (pintuan_status === groupStatus.forming) return placesLeft(group)
        if (pintuan_status === groupStatus.full) return '恭喜您，拼团成功'
        if (pintuan_status === groupStatus.failed) return '很遗憾，拼团失败'
        return status === 1 ? '' : '活动已结束，很遗憾拼团失败'
      },
      faces: 5,
    },
  },
  pinfan: {
    id: 'pinfan_id',
    page: '/pages_promotion/pinfan/detail',
    lists: '/pinfan/api/pinfangroup/lists',
    info: '/pinfan/api/pinfangroup/info',
    name: '拼团返利',
    size: '人拼',
    showsOthers: true,
    joinsByPlace: false,
    own: {
      page: '/pages_promotion/pinfan/my_rebate',
      list: '/pinfan/api/order/page',
      record: '/pinfan/api/order/detail',
      result: '/pages_promotion/pinfan/share',
      zone: '/pages_promotion/pinfan/list',
      tabs: [groupStatus.forming, groupStatus.full, groupStatus.failed],
      none: '暂无拼团返利订单',
      toOrder: '查看订单详情',
      facts: ({ pintuan_num, group_num }) => `已团${group_num}次 · ${pintuan_num}人团`,
      price: 'pintuan_price',
      outcome: (group, hasTime) => hasTime ? placesLeft(group) || '拼团已成功' : '活动已结束',
      faces: Infinity,
    },
  },
}
