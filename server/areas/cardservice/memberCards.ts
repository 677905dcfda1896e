/** Service cards that members have bought: each item pays for some pieces of one SKU. */
import type { MemberGoodsCard } from '@/types/checkout'
import { orderStatus } from '@/types/order'
import { days, newId, now } from '../../desk/clock'
import { remember } from '../../desk/memory'
import { wareById } from '../goods/catalogue'
import type { Goods } from '../goods/listing'
import { ownOf, type Account } from '../member/members'
import { allOrders } from '../order/book'

interface CardItem {
  item_id: number
  member_id: number
  sku_id: number
  goods_name: string
  num: number
  end_time: number
}

const held = remember(() => ({
  items: [
    { item_id: 1, member_id: 1001, sku_id: 1211, goods_name: '开黑畅玩卡：番茄牛腩面', num: 6, end_time: now() + days(60) },
    { item_id: 2, member_id: 1001, sku_id: 1621, goods_name: '开黑畅玩卡：双人包厢', num: 2, end_time: now() + days(60) },
  ] as CardItem[],
}))

/** Each SKU that the card holds is an item of its own. */
export function issueCard(member_id: number, { goods_name, card }: Goods, count: number) {
  for (const [sku, num] of Object.entries(card?.holds ?? {})) {
    const { goods } = wareById(Number(sku))!
    held.items.push({
      item_id: newId(), member_id, sku_id: Number(sku), goods_name: `${goods_name}：${goods.goods_name}`, num: num * count,
      end_time: now() + days(card!.validity_day || 3650),
    })
  }
}

const usesOf = ({ item_id }: CardItem) => allOrders()
  .filter(({ order_status }) => order_status !== orderStatus.closed)
  .flatMap(({ lines }) => lines.filter(({ card, refund }) => card?.item_id === item_id && refund?.status !== 3))
  .reduce((sum, { card }) => sum + card!.uses, 0)

export const leftOf = (item: CardItem) => item.end_time > now() ? item.num - usesOf(item) : 0

/** Those that could pay for a SKU. */
export const cardsFor = (member: Account, sku_id: number) => ownOf(member, held.items).filter(item => item.sku_id === sku_id && leftOf(item) > 0)

export const listed = (item: CardItem): MemberGoodsCard => ({
  item_id: item.item_id, goods_name: item.goods_name, card_type: 'oncecard', num: item.num, use_num: item.num - leftOf(item),
  total_num: 0, total_use_num: 0, end_time: item.end_time,
})
