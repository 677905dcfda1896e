/** Commissions of distributors on their friends' purchases. They are counted when an order is paid, and paid out when it is completed. */
import { orderStatus, refundStatus } from '@/types/order'
import type { FenxiaoOrder } from '@/types/fenxiao'
import { newId, now } from '../../desk/clock'
import { lastDuty } from '../../desk/duties'
import { remember } from '../../desk/memory'
import { moneyText, percentOf } from '../../desk/money'
import { goodsById } from '../goods/catalogue'
import { inviterOf } from '../member/members'
import { changeAccount } from '../memberaccount/ledger'
import { allOrders, orderNumber, orderWith } from '../order/book'
import type { Order, OrderLine } from '../order/record'
import { paidFor } from '../orderrefund/refunds'
import { distributorOf, levelOf } from './distributors'
import { settings } from './settings'

export interface Commission {
  id: number
  /** The distributor who earns it. */
  member_id: number
  buyer: number
  order_id: number
  /** The line's place in its order. */
  place: number
  tier: number
  cents: number
  create_time: number
  /** When it was paid out to the distributor, in seconds; 0 before. */
  settled: number
  /** The line has been refunded. */
  back: boolean
}

const book = remember(() => ({ commissions: [] as Commission[], counted: new Set<number>() }))

export const commissionsFor = ({ member_id }: { member_id: number }) => book.commissions.filter(commission => commission.member_id === member_id)

const rates = ['one_rate', 'two_rate', 'three_rate'] as const

function count(order: Order) {
  book.counted.add(order.order_id)
  if (order.companion) return
  let earner = inviterOf(order)
  for (let tier = 1; earner && tier <= settings.level; tier++) {
    const distributor = distributorOf({ member_id: earner })
    order.lines.forEach((line, place) => {
      const cents = percentOf(paidFor({ order, line }), Number(levelOf(distributor)[rates[tier - 1]!]))
      if (!distributor || distributor.frozen || !cents || !goodsById(line.goods_id)?.commission) return
      book.commissions.push({
        id: newId(), member_id: distributor.member_id, buyer: order.member_id, order_id: order.order_id, place, tier, cents,
        create_time: order.times[orderStatus.paid] ?? now(), settled: 0, back: false,
      })
    })
    earner = inviterOf({ member_id: earner })
  }
}

const isBack = (order: Order, line: OrderLine) => order.order_status === orderStatus.closed || line.refund?.status === refundStatus.done

/** Counts new orders and settles completed ones. When a settled line is refunded, its commission is taken back, even if it is spent. */
lastDuty(() => {
  for (const order of allOrders()) {
    if (order.order_status !== orderStatus.unpaid && order.order_status !== orderStatus.closed && !book.counted.has(order.order_id)) count(order)
  }
  for (const commission of book.commissions.filter(({ back }) => !back)) {
    const order = orderWith(commission.order_id)
    const line = order.lines[commission.place]!
    const entry = { member_id: commission.member_id, account_type: 'commission', remark: line.goods_name, type_tag: commission.id } as const
    if (isBack(order, line)) {
      commission.back = true
      if (commission.settled) changeAccount({ ...entry, account_data: -commission.cents, from_type: 'fenxiaorefund' }, true)
    } else if (!commission.settled && order.order_status === orderStatus.completed) {
      commission.settled = order.times[orderStatus.completed] ?? now()
      changeAccount({ ...entry, account_data: commission.cents, from_type: 'fenxiao' }, false, commission.settled)
    }
  }
})

export function recordOf({ id, order_id, place, tier, cents, create_time, settled, back }: Commission): FenxiaoOrder {
  const order = orderWith(order_id)
  const line = order.lines[place]!
  return {
    fenxiao_order_id: id, order_no: orderNumber(order), sku_image: line.sku_image, sku_name: line.sku_name,
    price: moneyText(line.price), num: line.num,
    real_goods_money: moneyText(paidFor({ order, line })), commission: moneyText(cents), commission_level: tier,
    is_settlement: settled ? 1 : 0, is_refund: back ? 1 : 0, create_time,
  }
}
