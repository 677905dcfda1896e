/** One wish makes one order, whatever gets lost on the way. */
import { ask, onlyZero, tellWhy, type Reply } from '@/common/ask'
import { serverTime } from '@/common/serverClock'
import { toCents } from '@/common/values/cents'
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
    const reply = await ask('/api/ordercreate/publish', order, 'quiet').then(onlyZero)
    last.serial = reply.outcome === 'lost' ? await lookUp(order, game, last.asked) : reply.data ?? ''
    if (last.serial === '') tellWhy(reply)
    return last.serial
  }
}

/** The serial of what the member has published since then in the same words; empty when there is nothing. */
async function lookUp({ hour, price }: PublishOrder, game: string, since: number): Promise<string | undefined> {
  const unpaid = await answered(ask('/api/publish/lists', { page: 1, page_size: 10, order_status: 'waitpay', searchText: '' }))
  const made = unpaid?.list.find(({ create_time, category_name, order_money }) =>
    create_time >= since && category_name === game && toCents(order_money) === Math.round(toCents(price) * hour))
  if (!made) return unpaid && ''
  return answered(ask('/api/order/pay', { order_ids: made.order_id }))
}

/** What a request brings; the member hears why it brings nothing. */
async function answered<Data>(question: Promise<Reply<Data>>): Promise<Data | undefined> {
  const reply = await question
  if (!reply.data) tellWhy(reply)
  return reply.data
}
