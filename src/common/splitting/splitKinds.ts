/** The differences between splitting a coupon and splitting a red packet, on all their pages. */
import type { SplitActivity, SplitActivityRow } from '@/types/splitting'
import { clientPicture } from '../images'
import { redirectTo } from '../page/navigation'
import type { Route } from '../page/pageTable'
import { plainAmount, splitValidity } from './split'

interface Difference {
  addon: string
  pages: Record<'activity' | 'list' | 'poster', Route>
  /** The page's message while the shop has switched the activity off. */
  closed: Record<'list' | 'own', string>
  /** Leads to where a share is spent. */
  spend: (activity: SplitActivity) => void
  /** An amount as the panels write it. */
  amount: (money: string) => string
  /** How long a share can be used, as the list of activities says it. */
  lasts: (activity: SplitActivityRow) => string
  [difference: string]: unknown
}

export const splitKinds = {
  coupon: {
    api: '/divideticket/api/divideticket',
    join: '/divideticket/api/divideticket/divideticket',
    /** The names of the activity's number: `id` in requests and on pages, `linkId` in shared links. */
    id: 'coupon_id',
    linkId: 'cid',
    addon: 'divideticket',
    pages: { activity: '/pages_promotion/divideticket/index', list: '/pages_promotion/divideticket/list', poster: '/pages_promotion/divideticket/poster' },
    closed: { list: '商家未开启瓜分券', own: '商家未开启好友瓜分券' },
    spend: ({ goods_ids = '' }) => redirectTo('/pages_tool/goods/list', { goods_id_arr: goods_ids.split(',').filter(id => id.trim()).join() }),
    amount: money => money,
    lasts: splitValidity,
    shared: '元优惠券',
    start: '点击 [立即领取] 瓜分优惠券',
    split: '元优惠券',
    clock: '距离结束',
    invite: '邀请好友一起瓜分',
    won: '恭喜你，成功获得优惠券',
    use: '立即使用',
    more: '瓜分新礼包',
    late: '来晚了，优惠券已被瓜分完',
    refused: '优惠券已被瓜分完，下次再来吧',
    plea: [],
    gift: '优惠礼包',
    full: ['瓜分优惠券', '- 好友已集齐 -'],
    take: '立即领取',
    /** Whether the poster is asked for as soon as the panel of ways to share opens. */
    drawsAhead: true,
    /** Whether recommended goods stand below the activity, and not its steps and rules. */
    recommends: true,
    empty: '暂无瓜分订单',
    /** Whether an empty list of own groups leads to the activities. */
    leadsOn: true,
  },
  hongbao: {
    api: '/hongbao/api/hongbao',
    join: '/hongbao/api/hongbao/divide',
    id: 'hongbao_id',
    linkId: 'hid',
    addon: 'hongbao',
    pages: { activity: '/pages_tool/hongbao/index', list: '/pages_tool/hongbao/list', poster: '/pages_tool/hongbao/poster' },
    closed: { list: '商家未开启红包瓜分', own: '商家未开启红包瓜分' },
    spend: ({ group_info }) =>
      redirectTo('/pages_tool/member/balance_detail', { group_id: group_info ? group_info.group_id : 0, from_type: 'hongbao' }),
    amount: plainAmount,
    lasts: activity => splitValidity({ ...activity, validity_type: 0 }),
    shared: '元红包',
    start: '点击 [立即领取] 邀请好友瓜分红包',
    split: '元现金红包',
    clock: '距结束',
    invite: '邀请好友',
    won: '恭喜你，成功瓜分现金红包',
    use: '立即查看',
    more: '瓜分新红包',
    late: '来晚了，红包已被瓜分完',
    refused: '红包已被瓜分完，下次再来吧',
    plea: ['瓜分现金红包'],
    gift: '现金红包',
    full: ['瓜分红包', '- 好友已集齐 -'],
    take: '立即瓜分红包',
    drawsAhead: false,
    recommends: false,
    empty: '暂无数据',
    leadsOn: false,
  },
} as const satisfies Record<string, Difference>

export type SplitName = keyof typeof splitKinds
type SplitKind = typeof splitKinds[SplitName]

/** The colour below the pictures of both kinds. */
export const splitGround = '#d83d26'

/** Stands in for an activity that has no picture of its own. */
export const pictureFor = (name: SplitName, { image }: Pick<SplitActivityRow, 'image'>) => image ? '' : clientPicture(`point/${name}.png`)

/** The field that names an activity of this kind. */
export const activityField = ({ id }: SplitKind, activity: number) => ({ [id]: activity }) as { coupon_id: number } | { hongbao_id: number }
export const activityId = ({ id }: SplitKind, record: Partial<Record<SplitKind['id'], number>>) => record[id]!
