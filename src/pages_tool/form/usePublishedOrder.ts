/** One wish makes one order, whatever gets lost on the way. */
import { sendRequest, UNREADABLE } from '@/common/request'
import { serverTime } from '@/common/serverClock'
import { showToast } from '@/common/toast'
import { toCents } from '@/common/values/cents'
import type { ApiResponse } from '@/types/api'
import type { PublishOrder } from '@/types/hiring'

/** Promises the payment serial of the order for a wish. Without one the member has been told why. */
export function usePublishedOrder() {
  /** An empty serial: there is no order yet. None at all: nobody knows whether there is. */
  let last: { wish: string, asked: number, serial?: string } = { wish: '', asked: 0 }

  return async function serialFor(order: PublishOrder, game: string): Promise<string | undefined> {
    const wish = JSON.stringify(order)
    if (last.wish !== wish) last = { wish, asked: serverTime(), serial: '' }
    last.serial ??= await lookUp(order, game, last.asked)
    if (last.serial !== '') return last.serial

    last.serial = undefined
    const reply = await sendRequest({ url: '/api/ordercreate/publish', data: order, async: false, quiet: true }).catch(() => undefined)
    const isAnswered = reply && reply.code !== UNREADABLE
    last.serial = !isAnswered ? await lookUp(order, game, last.asked) : reply.code === 0 ? reply.data : ''
    if (last.serial === '') showToast({ title: reply?.message })
    return last.serial
  }
}

/** The serial of what the member has published since then in the same words; empty when there is nothing. */
async function lookUp({ hour, price }: PublishOrder, game: string, since: number): Promise<string | undefined> {
  const unpaid = await answered(sendRequest({
    url: '/api/publish/lists', data: { page: 1, page_size: 10, order_status: 'waitpay', searchText: '' }, async: false,
  }))
  const made = unpaid?.list.find(({ create_time, category_name, order_money }) =>
    create_time >= since && category_name === game && toCents(order_money) === Math.round(toCents(price) * hour))
  if (!made) return unpaid && ''
  return answered(sendRequest({ url: '/api/order/pay', data: { order_ids: made.order_id }, async: false }))
}

/** What a request brings; the member hears why it brings nothing. */
async function answered<Data>(request: Promise<ApiResponse<Data>>): Promise<Data | undefined> {
  const reply = await request.catch(() => undefined)
  if (reply && reply.code < 0) showToast({ title: reply.message })
  else return reply?.data
}
