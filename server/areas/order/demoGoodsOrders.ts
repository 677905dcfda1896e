/** Orders of goods from before the shop opened. */
import { orderStatus, type OrderStatus } from '@/types/order'
import { now } from '../../desk/clock'
import { wareById } from '../goods/catalogue'
import { allMembers } from '../member/members'
import { newGoodsOrder } from './goodsOrders'
import type { Order } from './record'

const { unpaid, paid, sent, completed, closed } = orderStatus

/** `bought` has the number of pieces by SKU. `status` is the last one that the order has reached. */
type Row = [hoursAgo: number, buyer: string, bought: Record<number, number>, status: OrderStatus]

/**
 * The position of a row decides its order number, and tests rely on 102, 103 and 123, so new rows
 * belong at the end. The hours must exceed the `pace` of the status, or its time would lie in the
 * future: a completed order has to be more than 90 hours old.
 */
const rows: Row[] = [
  [900, '小满不加班', { 1081: 1, 1321: 1 }, completed],
  [610, '拾光者', { 1081: 1 }, completed],
  [420, '小满不加班', { 1611: 1 }, completed],
  [300, '2046', { 1111: 1, 1031: 1 }, completed],
  [288, '山野来信', { 1417: 1 }, completed],
  [260, '小满不加班', { 1431: 1 }, closed],
  [240, '糖炒栗子', { 1011: 1, 1041: 2 }, completed],
  [200, '晚风吹过夏', { 1012: 1 }, completed],
  [190, '南巷有猫', { 1034: 1 }, completed],
  [170, '今天也要早睡', { 1027: 1, 1061: 1 }, completed],
  [150, '橘子汽水', { 1041: 2, 1221: 1 }, completed],
  [120, '不吃香菜', { 1041: 1, 1211: 6 }, completed],
  [110, '青柠不酸', { 1511: 5 }, completed],
  [75, '阿肆同学', { 1021: 1, 1051: 1 }, sent],
  [52, '云上旅人', { 1341: 1, 1331: 2 }, sent],
  [50, '小满不加班', { 1415: 1, 1431: 1 }, sent],
  [30, '半糖去冰', { 1031: 1, 1531: 1 }, sent],
  [22, '凌晨两点半', { 1011: 1, 1091: 1 }, paid],
  [16, '南巷有猫', { 1071: 1, 1101: 2 }, paid],
  [9, '小满不加班', { 1211: 3 }, paid],
  [5, '晚风吹过夏', { 1511: 1, 1221: 1 }, paid],
  [2, '山野来信', { 1011: 1, 1072: 1 }, paid],
  [0.1, '小满不加班', { 1071: 1 }, unpaid],
]

/** How many hours after it was placed an order comes to each status. */
const pace = { [unpaid]: 0, [paid]: 0.02, [closed]: 0.5, [sent]: 20, [completed]: 90 } as Record<OrderStatus, number>

/**
 * Relies on the status numbers rising along the usual path: for `sent` it gives unpaid, paid and
 * sent. `closed` lies off that path and follows directly on unpaid.
 */
const stepsTo = (status: OrderStatus) => status === closed ? [unpaid, closed] : [unpaid, paid, sent, completed].filter(step => step <= status)

/** Numbered from 101. */
export const demoGoodsOrders = (): Order[] => rows.map(([hoursAgo, buyer, bought, order_status], i) => {
  const member = allMembers().find(({ nickname }) => nickname === buyer)!
  // Number-like keys are listed in ascending order, however the row is written: { 1341: 1, 1331: 2
  // } puts 1331 first. The first item matters, since its class decides about cards and parcels
  // below.
  const items = Object.entries(bought).map(([id, num]) => ({ ware: wareById(Number(id))!, num }))
  // An order placed 50 hours ago was sent 20 hours later, so 30 hours before now. Rounded down to
  // whole seconds.
  const times = stepsTo(order_status).map(step => [step, Math.floor(now() + (pace[step] - hoursAgo) * 3600)])
  // Cards go to completed orders of class 3, and a single parcel with all lines to class 1 orders
  // that were sent, completed ones included. `times[2]` is the time of sending, because sending is
  // the third step on the usual path; a closed order has no such entry and is kept out by its
  // lower status number. The delivery number grows with the position: the row at 13 gets
  // TW7301187381.
  return {
    ...newGoodsOrder(member, items), order_id: 101 + i, order_status, times: Object.fromEntries(times),
    ...order_status === completed && items[0]!.ware.goods.goods_class === 3 && { soldCards: [{ cardno: '884210395527', password: '30518846' }] },
    ...order_status >= sent && items[0]!.ware.goods.goods_class === 1 && { parcels: [{ lines: items.map((_, place) => place), delivery_no: `TW${7_300_000_000 + i * 91_337}`, sent: times[2]![1]! }] },
  }
})
