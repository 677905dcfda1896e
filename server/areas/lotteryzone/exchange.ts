/** Turns prizes into an order. The escort who takes the order hands them to the member in the game. */
import { refuse } from '../../desk/refusal'
import { enter, orderWith } from '../order/book'
import { newOrder, unnamed, type CompanionOrder } from '../order/record'
import { billOf } from '../order/steps'
import type { Account } from '../member/members'
import { prizesOf, type Prize } from './draws'

/** The member's prizes that a text such as "3,5" names. */
export function prizesIn(text: string, member: Account): Prize[] {
  const ids = text.split(',').map(Number)
  const prizes = prizesOf(member).filter(({ record_id }) => ids.includes(record_id))
  return prizes.length ? prizes : refuse('奖品不存在')
}

/** The prizes that one order can bring: those not exchanged yet, and of these only one kind. */
export function exchangeable(prizes: Prize[]): Prize[] {
  const waiting = prizes.filter(({ order_id }) => !order_id)
  return waiting.length ? waiting.filter(({ award }) => award === waiting[0]!.award) : refuse('奖品已兑换，请在我的奖品中查看')
}

/**
 * Exchanges prizes for an order, and returns its number. A member whose answer was lost sends them again, and gets the same order.
 * Until an escort has taken the order, the latest details count.
 */
export function exchange(prizes: Prize[], member: Account, game: Pick<CompanionOrder['companion'], 'name' | 'game_sn' | 'game_region'>, buyer_message: string): number {
  const { order_id, award, zone } = prizes[0]!
  if (prizes.some(prize => prize.order_id !== order_id)) refuse('部分奖品已兑换，请返回后重试')
  if (order_id) {
    const order = orderWith(order_id)
    if (!order.companion!.dailian_id) {
      Object.assign(order.companion!, game)
      order.buyer_message = buyer_message
    }
    return order_id
  }
  if (prizes.some(prize => prize.award !== award)) refuse('一次只能兑换同一种奖品')

  const { award_name, award_image, cents } = award
  const line = { goods_id: 0, sku_id: 0, goods_name: award_name, sku_name: award_name, sku_image: award_image, price: 0, num: prizes.length }
  const order = enter({
    ...newOrder({ member_id: member.member_id, lines: [line], buyer_message }),
    companion: { ...unnamed, category_id: zone.category_id, ...game, fee: cents * prizes.length, prize: true },
  })
  for (const prize of prizes) prize.order_id = order.order_id
  // The order costs nothing, so its bill is settled at once, and escorts hear of it.
  billOf(order)
  return order.order_id
}
