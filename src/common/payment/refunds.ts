/**
 * Tells members that the shop has refunded money that their phone has paid in vain, for a bill that was closed or paid otherwise. This
 * outlives the page of the payment, and a reload.
 */
import { onNetworkStatusChange } from '@/shell/phone/system'
import { showModal } from '@/shell/screen/overlays'
import { presentLogin, store } from '@/store/state'
import { orderStatus, refundStatus } from '@/types/order'
import { ask } from '../ask'
import { attemptsByBill, attemptsFor, forgetBill, isNoted, type Attempt } from './attempts'
import { traceOf } from './billOutcome'

export const REFUNDED = '款项已退回余额'
/** How soon the shop refunds money, in milliseconds, and how long that may take if a payment reaches it late. */
const SOON = 2000
const DAY = 24 * 3_600_000

/** Waits for so many milliseconds, or until the network is back. */
const pause = (wait: number) => new Promise<void>(resolve => {
  const timer = setTimeout(end, wait)
  const stop = onNetworkStatusChange(({ isConnected }) => isConnected && end())
  function end(): void {
    clearTimeout(timer)
    stop()
    resolve()
  }
})

/**
 * Whether a refund for a paid order may be one for its goods, or for the whole order since it was called off. It then says nothing about
 * a second payment.
 */
async function mayRefundGoods({ order_id }: Attempt): Promise<boolean> {
  if (!order_id) return false
  const { data: order } = await ask('/api/order/detail', { order_id, merchant_trade_no: '' }, 'twice')
  return !order || order.order_status === orderStatus.closed || order.order_goods.some(({ refund_status }) => refund_status === refundStatus.done)
}

/**
 * Looks again and again, ever more seldom, until the login ends. `patience` is how long money may still come in for a bill that is paid,
 * in milliseconds.
 */
export async function tellRefund(attempt: Attempt, patience = SOON): Promise<void> {
  const login = presentLogin()
  for (let wait = SOON; wait <= DAY; wait *= 2) {
    await pause(wait)
    if (login !== presentLogin() || attempt.member_id !== store.memberInfo?.member_id) return
    const { name, isPaid, ...trace } = await traceOf(attempt)
    const isRefunded = trace.isRefunded && !(isPaid && await mayRefundGoods(attempt))
    if (!isRefunded && isPaid && wait * 2 > patience) return
    if (!isRefunded) continue
    if (!isNoted(attempt)) return
    forgetBill(attempt)
    return void showModal({ title: '提示', content: isPaid ? `${name}已经付过款，重复支付的${REFUNDED}` : `${name}的${REFUNDED}`, showCancel: false })
  }
}

/**
 * Looks for a refund once a bill is paid. The shop takes one payment, but the phone may have made another one, or may still make it if it
 * was asked before the member chose another way.
 */
export function tellRefundOfSecond(attempts: Attempt[]): void {
  const ways = new Set(attempts.map(({ out_trade_no, pay_type }) => `${out_trade_no} ${pay_type}`))
  const onPhone = attempts.filter(({ phone }) => phone)
  if (ways.size > 1 && onPhone.length) void tellRefund(onPhone.at(-1)!, DAY)
}

/** Goes on looking after a reload, and after a login: once for each bill. */
export function resumeRefunds(): void {
  for (const attempts of attemptsByBill()) {
    const awaited = attemptsFor(attempts[0]!).findLast(({ phone }) => phone)
    if (attempts[0]!.shown) tellRefundOfSecond(attempts)
    else if (awaited) void tellRefund(awaited)
  }
}
