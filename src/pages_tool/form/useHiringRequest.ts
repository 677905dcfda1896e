/** Publishes the order that the member has written. It does so only once, even if an answer gets lost or the page is loaded again. */
import { ask, endedLogin, onlyZero, tellWhy, type Reply } from '@/common/ask'
import { asPage } from '@/common/askPage'
import { begunWork } from '@/common/member/begunWork'
import { spend, type Consent } from '@/common/payment/consent'
import { isTimeInDoubt, serverTime } from '@/common/serverClock'
import { showToast } from '@/common/toast'
import { untilKnown } from '@/common/untilKnown'
import { toCents } from '@/common/values/cents'
import { DAY_IN_MS } from '@/common/values/spans'
import { onUnload } from '@/shell/page'
import type { PublishOrderParams } from '@/types/hiring'
import { orderStatus } from '@/types/order'

/** A request to hire an escort. It is noted before the shop has published anything. */
interface HiringRequest {
  wish: PublishOrderParams
  /** The game's name. */
  game: string
  /** When the order was sent, in seconds. */
  since: number
  /** The serial of the order's payment. It is missing while nobody knows whether there is an order. */
  serial?: string
  /** The order's id. It is known once the member has seen the payment. */
  order_id?: number
  /** Whether the member has left the page after seeing the payment. They aren't led to it again. */
  seen?: boolean
}

/** The order that the shop has made. */
interface Made {
  serial: string
  status: number
}

const { unpaid, closed } = orderStatus
/** A member whose login had ended may come back long after paying. */
const begun = begunWork<HiringRequest>('publishedOrder', DAY_IN_MS)

/** `pay` opens the payment for a serial, or the next page if it is paid. It promises the order's id, or undefined if that failed. */
export function useHiringRequest(pay: (out_trade_no: string) => Promise<number | undefined>) {
  /** Whether the noted order was published on this page, or its payment was shown here. */
  let own = false

  async function offer({ wish, game, since }: HiringRequest, serial: string): Promise<void> {
    const request = { wish, game, since, serial }
    begun.note(request)
    const order_id = await pay(serial)
    if (!order_id) return
    own = true
    begun.note({ ...request, order_id })
  }

  onUnload(() => {
    const request = begun.read()?.work
    if (own && request?.order_id) begun.note({ ...request, seen: true })
  })

  /** Leads a member who comes back to the payment of the last published order. Promises whether the member may publish another order now. */
  async function goOn(): Promise<boolean> {
    const request = own ? undefined : begun.read()?.work
    if (!request || request.seen) return true
    const made = await orderOf(request)
    if (made === undefined) return false
    if (!made || made.status === closed) {
      begun.forget()
      if (!request.serial) showToast({ title: '上次的需求没有发布成功，请重新发布' })
      return true
    }
    await offer(request, made.serial)
    if (own && made.status === unpaid) showToast({ title: '您上次发布的订单还未付款', duration: 3000 })
    return false
  }

  /** Leads to the payment of an order for this wish, or tells the member why there is none. */
  async function publish(consent: Consent, wish: PublishOrderParams, game: string): Promise<void> {
    // An order with a wrong time in its note might not be found again, and be published twice. Any answer sets the time right. The last
    // note is read after it, since another tab may publish meanwhile.
    if (isTimeInDoubt() && !await waitingOrders()) return
    const before = begun.read()?.work
    if (before && JSON.stringify(before.wish) === JSON.stringify(wish)) {
      const made = await orderOf(before)
      if (made === undefined) return
      if (made?.status === unpaid) return offer(before, made.serial)
    }
    if (!consent.isUnchanged()) return
    const request: HiringRequest = { wish, game, since: serverTime() }
    own = true
    begun.note(request)
    const reply = await spend(consent, '/api/ordercreate/publish', wish, 'quiet').then(onlyZero)
    const made = reply.outcome === 'lost' ? await orderOf(request) : reply.data ? { serial: reply.data } : null
    if (made) return offer(request, made.serial)
    if (made === undefined) return
    begun.forget()
    tellWhy(reply)
  }

  return { goOn, publish }
}

/** Looks up the published order. Promises null if there is none. If that can't be found out, tells the member and promises undefined. */
async function orderOf(request: HiringRequest): Promise<Made | null | undefined> {
  const { serial, order_id = 0, since } = request
  if (!serial) return untilKnown(since, () => lookUp(request))
  const reply = await ask('/api/order/detail', { order_id, merchant_trade_no: serial })
  if (reply.outcome === 'lost' || endedLogin(reply)) return undefined
  return reply.data ? { serial: reply.data.out_trade_no || serial, status: reply.data.order_status } : null
}

const waitingOrders = () => answered(ask('/api/publish/lists', { page: 1, page_size: 10, order_status: 'waitpay', searchText: '' }).then(asPage))

/**
 * Finds the unpaid order that the member has published since that time for the same game and price. The shop may have changed the sum to be
 * paid. Where `since` lies ahead, the phone's clock was wrong, and any such order counts.
 */
async function lookUp({ wish: { hour, price }, game, since }: HiringRequest): Promise<Made | null | undefined> {
  const waiting = await waitingOrders()
  const isSince = (time: number) => time >= since || since > serverTime()
  const made = waiting?.list.find(({ create_time, category_name, order_money, adjust_money }) =>
    isSince(create_time) && category_name === game && toCents(order_money) - toCents(adjust_money) === Math.round(toCents(price) * hour))
  if (!made) return waiting && null
  const serial = await answered(ask('/api/order/pay', { order_ids: made.order_id }))
  return serial ? { serial, status: unpaid } : undefined
}

/** The data of an answer. If there is none, tells the member why. */
async function answered<Data>(question: Promise<Reply<Data>>): Promise<Data | undefined> {
  const reply = await question
  if (!reply.data) tellWhy(reply)
  return reply.data
}
