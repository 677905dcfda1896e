/** Activities in which friends buy goods together, and their terms. Prices are per cent of the usual one. */
import { days, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { goodsById, waresOf, type Ware } from '../goods/catalogue'
import { tagPrice } from '../goods/prices'

/** In a "pinfan" group, lots decide which of its members get the goods. */
export type GroupKind = 'pintuan' | 'pinfan'

export interface GroupActivity {
  kind: GroupKind
  /** Each kind counts its activities from 1. */
  pintuan_id: number
  goods_id: number
  /** The sizes that a group may have, with the price for each member. */
  sizes: [size: number, percent: number][]
  /** The price for the member who opens a group, where that is less. */
  leader?: number
  /** How long a group waits for friends. */
  hours: number
  end_time: number
  /** The most that one order may take. */
  buy_num: number
  is_single_buy: boolean
  remark: string
  /** Pieces that groups had bought before the shop opened. */
  sold: number
  lots?: { winners: number, reward_type: 1 | 2 | 3 | 4, reward_type_num: number }
}

const rules = '开团后 24 小时内人数凑齐即成团；未成团的订单自动退款。成团后 48 小时内发货。'
const lots = (winners: number, reward_type: 1 | 2 | 3 | 4, reward_type_num = 0) => ({ winners, reward_type, reward_type_num })

type Row = Pick<GroupActivity, 'goods_id' | 'sizes' | 'sold'> & Partial<GroupActivity>

const byKind: Record<GroupKind, () => Row[]> = {
  pintuan: () => [
    { goods_id: 102, sizes: [[3, 85], [5, 78], [10, 70]], sold: 318 },
    { goods_id: 104, sizes: [[2, 80]], leader: 75, sold: 1264, buy_num: 5 },
    { goods_id: 131, sizes: [[3, 75]], sold: 402 },
    { goods_id: 154, sizes: [[2, 82]], leader: 80, sold: 655, is_single_buy: false },
    { goods_id: 122, sizes: [[5, 70]], sold: 2310, buy_num: 10 },
    { goods_id: 161, sizes: [[2, 95]], sold: 76 },
    { goods_id: 111, sizes: [[2, 90], [4, 82]], sold: 58, end_time: now() + 5 * 3600 },
    { goods_id: 152, sizes: [[8, 66]], sold: 143 },
  ],
  pinfan: () => [
    { goods_id: 106, sizes: [[3, 60]], sold: 95, lots: lots(1, 2, 2), buy_num: 1 },
    { goods_id: 132, sizes: [[5, 70]], leader: 65, sold: 210, lots: lots(2, 4, 500), buy_num: 1 },
    { goods_id: 153, sizes: [[4, 75]], sold: 181, lots: lots(2, 3) },
    { goods_id: 141, sizes: [[6, 68]], sold: 77, lots: lots(3, 1, 8), is_single_buy: false },
  ],
}

const offer = remember(() => ({
  activities: (Object.keys(byKind) as GroupKind[]).flatMap(kind => byKind[kind]().map((row, index): GroupActivity => ({
    kind, pintuan_id: index + 1, hours: 24, end_time: now() + days(20), buy_num: 2, is_single_buy: true,
    remark: row.lots ? `${rules}满团后抽出拼中的成员发货，其余成员全额退款并获得奖励。` : rules, ...row,
  }))),
}))

export const activitiesOf = (kind: GroupKind) => offer.activities.filter(activity => activity.kind === kind)

export const isOver = ({ end_time }: GroupActivity) => end_time <= now()

/** Activities that members can still take part in. */
export const running = (kind: GroupKind) => activitiesOf(kind).filter(activity => !isOver(activity) && goodsById(activity.goods_id)?.on_sale)

export const waresFor = ({ goods_id }: GroupActivity) => waresOf(goodsById(goods_id)!)

/** The number of the activity's entry for a SKU. */
export const entryId = (activity: GroupActivity, { sku }: Ware) =>
  activity.pintuan_id * 1000 + waresFor(activity).findIndex(ware => ware.sku === sku) + 1

export function entryWith(kind: GroupKind, id: number): { activity: GroupActivity, ware: Ware } {
  for (const activity of activitiesOf(kind)) {
    const ware = waresFor(activity).find(ware => entryId(activity, ware) === id)
    if (ware) return { activity, ware }
  }
  return refuse('活动不存在')
}

/** Cents for one piece: in a group of this size, and for its opener. */
export function groupPrice({ sizes, leader }: GroupActivity, ware: Ware, size: number, opens = false): number {
  const [, percent] = sizes.find(([offered]) => offered === size) ?? sizes[0]!
  return tagPrice(ware, opens && leader ? leader : percent)
}

control('group/end', 'Ends an activity of group buying in some minutes, and its groups with it.', {
  kind: ['pintuan', 'pinfan'], pintuan_id: 1, minutes: 0,
}, ({ kind, pintuan_id, minutes }) => {
  const activity = activitiesOf(kind).find(one => one.pintuan_id === pintuan_id) ?? refuse('There is no such activity.')
  activity.end_time = now() + minutes * 60
})
