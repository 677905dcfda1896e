/** Reads a bill, and asks the shop what has become of it. */
import { orderStatus } from '@/types/order'
import type { PayInfo, PaySource } from '@/types/payment'
import { ask, onlyZero } from '../ask'
import { asPage } from '../askPage'
import { hasBecome } from '../order/hasBecome'
import { toCents } from '../values/cents'
import type { Attempt, Payable } from './attempts'

export const PAID = 2

export const isPaid = ({ pay_status }: PayInfo) => pay_status > 0

/** The whole amount of a bill in cents, with what the balance pays. */
export const amountOf = ({ pay_money, balance, balance_money }: PayInfo) => toCents(pay_money) + toCents(balance) + toCents(balance_money)

/** The status of a bill: undefined when the shop can't be reached, null when it refuses to tell, since it may go on refusing. */
export async function statusOf({ out_trade_no }: Payable): Promise<number | null | undefined> {
  const reply = await ask('/api/pay/status', { out_trade_no }, 'quiet').then(onlyZero)
  if (reply.data) return reply.data.pay_status
  return reply.outcome === 'refused' && !reply.told ? null : undefined
}

/** Promises the first of these payments that has reached the shop: null if none has, undefined if the shop can't be reached. */
export async function firstPaid(attempts: Attempt[]): Promise<Attempt | null | undefined> {
  let isKnown = true
  for (const serial of new Set(attempts.map(({ out_trade_no }) => out_trade_no))) {
    // Without a serial there is no bill yet.
    const status = serial ? await statusOf({ out_trade_no: serial }) : null
    if (status === PAID) return attempts.find(({ out_trade_no }) => out_trade_no === serial)
    if (status === undefined) isKnown = false
  }
  return isKnown ? null : undefined
}

/** Whether the order of a bill has been closed, so that nothing can be paid for it any more. */
export async function isOrderClosed({ order_id, out_trade_no }: Payable, paySource: PaySource = ''): Promise<boolean> {
  const page = { page: 1, page_size: 10 }
  if (paySource === 'giftcard') {
    const { data } = await ask('/giftcard/api/order/lists', { ...page, order_status: 'close' }, 'twice').then(asPage)
    return data?.list.some(order => order.out_trade_no === out_trade_no) ?? false
  }
  if (paySource === 'pointexchange') {
    const { data } = await ask('/pointexchange/api/order/page', { ...page, order_status: 'all' }, 'twice').then(asPage)
    return data?.list.some(order => order.out_trade_no === out_trade_no && order.order_status === -1) ?? false
  }
  return Boolean(order_id) && await hasBecome(order_id!, orderStatus.closed)() === true
}

export const loadBill = async ({ out_trade_no }: Payable) => (await ask('/api/pay/info', { out_trade_no }, 'quiet')).data ?? undefined
