/** How the uses of service cards are counted. */
import type { MemberServiceCard, ServiceCardItem } from '@/types/serviceCard'

type Card = Pick<MemberServiceCard, 'card_type' | 'total_num' | 'total_use_num'>
type Item = Pick<ServiceCardItem, 'num' | 'use_num'>

/** Why a card can't be used any more; empty while it can. */
export const invalidityOf = ({ status, invalid_reason }: MemberServiceCard) => status === 1 ? '' : invalid_reason || '已失效'

/** How often an item can still be used; Infinity where uses aren't counted. */
export const usesLeft = ({ card_type, total_num, total_use_num }: Card, { num, use_num }: Item) =>
  ({ oncecard: num - use_num, timecard: Infinity, commoncard: total_num - total_use_num })[card_type]

/** The text about an item's own uses. */
export const countsOf = ({ card_type }: Card, { num, use_num }: Item) =>
  ({ oncecard: `总次数：${num}　已使用次数：${use_num}`, timecard: '使用次数：不限次数', commoncard: '' })[card_type]

/** Whether the item is sent, by an order. Anything else is done in a store. */
export const isSent = ({ goods_class }: ServiceCardItem) => goods_class === 1

/** Whether an item has a button to use it. On a common card all items keep theirs, even when no uses are left. */
export const isUsable = (card: MemberServiceCard, item: ServiceCardItem) =>
  !invalidityOf(card) && [1, 4].includes(item.goods_class) && (card.card_type === 'commoncard' ? card.total_num : usesLeft(card, item)) > 0
