/** What tells the two kinds of buying in groups apart, beside their rows in `detailKinds` and `buyTypes`. All else is `useGroupPurchase`'s. */
import type { Route } from '../page/pageTable'

export const groupKinds = {
  pintuan: {
    id: 'pintuan_id',
    page: '/pages_promotion/pintuan/detail',
    lists: '/pintuan/api/pintuangroup/lists',
    info: '/pintuan/api/pintuangroup/info',
    name: '拼团优惠',
    size: '人团',
    /** Whether other groups are offered, too, while a friend's group waits for the visitor. */
    showsOthers: false,
    /** Whether an invited visitor joins by tapping a free place of the group. Otherwise he uses the button that opens groups. */
    joinsByPlace: true,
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
  },
} as const satisfies Record<string, { page: Route, [difference: string]: unknown }>

export type GroupKind = keyof typeof groupKinds
