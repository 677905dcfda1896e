/** What the shop says has become of a payment. */
import { showModal } from '@/shell/screen/overlays'
import { lastMemberId } from '@/store/state'
import { orderStatus } from '@/types/order'
import type { PayInfo, PaySource } from '@/types/payment'
import { ask, onlyZero } from '../ask'
import { asPage } from '../askPage'
import { hasBecome } from '../order/hasBecome'
import { forgetBill, isNoted, type Attempt, type Payable } from './attempts'

export const PAID = 2

/** The status of a bill: undefined when the shop can't be reached, null when it refuses to tell, since it may go on refusing. */
export async function statusOf({ out_trade_no }: Payable): Promise<number | null | undefined> {
  const reply = await ask('/api/pay/status', { out_trade_no }, 'quiet').then(onlyZero)
  if (reply.data) return Number(reply.data.pay_status)
  return reply.outcome === 'refused' && !reply.told ? null : undefined
}

/** Promises the first of these payments that has reached the shop: null if none has, undefined if nobody knows. */
export async function paidOf(attempts: Attempt[]): Promise<Attempt | null | undefined> {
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
export async function isClosed({ order_id, out_trade_no }: Payable, paySource: PaySource = ''): Promise<boolean> {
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

export const billOf = async ({ out_trade_no }: Payable) => (await ask('/api/pay/info', { out_trade_no }, 'quiet')).data ?? undefined

/** Seconds by which what the phone notes may differ from the shop's clock after all. */
const INEXACT = 5

export interface Trace {
  name: string
  /** The bill is paid, be it otherwise. */
  isPaid: boolean
  isBack: boolean
}

/**
 * How a message names a payment, and whether the shop has refunded it to the member's balance, as it does with money for a bill
 * that can't be paid any more. The refund names what the bill was for.
 */
export async function traceOf(attempt: Attempt): Promise<Trace> {
  const bill = await billOf(attempt)
  const name = bill?.pay_body ? `「${bill.pay_body}」` : '上一笔'
  return { name, isPaid: Number(bill?.pay_status) === PAID, isBack: bill !== undefined && await isPaidBack(attempt, bill) }
}

async function isPaidBack({ since }: Attempt, bill: PayInfo): Promise<boolean> {
  const begun = since / 1000 - INEXACT
  const { data } = await ask('/api/memberaccount/page', {
    page: 1, page_size: 10, account_type: 'balance,balance_money', from_type: '', date: '', related_id: 0,
  }, 'twice').then(asPage)
  return data?.list.some(({ from_type, create_time, remark, type_tag }) => from_type === 'refund' && create_time >= begun
    && (bill.order_id ? Number(type_tag) === Number(bill.order_id) : remark.includes(bill.pay_body))) ?? false
}

export const PAID_BACK = '款项已退回余额'
/** How soon the shop refunds what it can't use, in milliseconds, and how long it may take to hear of it, or the phone to have network. */
const REFUND = 2000
const DAY = 24 * 3_600_000

/**
 * Tells the member when the shop has refunded money that the phone has paid in vain, for a bill that was closed or paid otherwise. This
 * outlives the page of the payment, which the next one has replaced by then. `patience` is how long money may still come in for a bill
 * that is paid, in milliseconds.
 */
export async function tellPaidBack(attempt: Attempt, patience = REFUND): Promise<void> {
  for (let wait = REFUND; wait <= DAY; wait *= 2) {
    await new Promise(resolve => setTimeout(resolve, wait))
    if (attempt.member_id !== lastMemberId()) return
    const { name, isPaid, isBack } = await traceOf(attempt)
    if (!isBack && isPaid && wait * 2 > patience) return
    if (!isBack) continue
    // An order that was paid and closed later has been called off, and refunded.
    const isCalledOff = isPaid && await isClosed(attempt)
    const content = isPaid ? `${name}已经付过款，重复支付的${PAID_BACK}` : `${name}的${PAID_BACK}`
    if (isCalledOff || !isNoted(attempt)) return
    forgetBill(attempt)
    return void showModal({ title: '提示', content, showCancel: false })
  }
}

/**
 * Looks for money that may come back, once a bill is paid: the phone has paid, or was asked to pay before the member chose another way.
 * The shop takes one payment.
 */
export function expectRefund(attempts: Attempt[]): void {
  const ways = new Set(attempts.map(({ out_trade_no, pay_type }) => `${out_trade_no} ${pay_type}`))
  const onPhone = attempts.filter(({ phone }) => phone)
  if (ways.size > 1 && onPhone.length) void tellPaidBack(onPhone.at(-1)!, DAY)
  else if (onPhone[0]?.phone === 'paid') void tellPaidBack(onPhone[0])
}
