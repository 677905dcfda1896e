/** How a checkout speaks with endpoints of its own. */
import type { ApiResponse } from '@/types/api'
import type { Answer, Asked, Path } from '@/types/endpoints'
import { sendRequest } from '../request'
import type { Chosen, CheckoutApi, Costs, Terms } from './checkoutKind'

/** One that is asked what `asked` makes of the member's choices, and whose answer `read` puts into the checkout's words. */
export function endpoint<P extends Path, Data, Known extends unknown[]>(
  url: P, asked: (chosen: Chosen, ...known: Known) => Asked<P>, read: (answer: Answer<P>, chosen: Chosen, ...known: Known) => Data,
) {
  return async (chosen: Chosen, ...known: Known): Promise<ApiResponse<Data>> => {
    const request = { url, data: asked(chosen, ...known), async: false } as Parameters<typeof sendRequest<P>>[0] & { async: false }
    const reply = await sendRequest(request)
    return reply.code < 0 || reply.data === null ? reply as ApiResponse<never> : { ...reply, code: 0, data: read(reply.data, chosen, ...known) }
  }
}

/** What a checkout of a few facts leaves out. */
export const termsOf = (known: Partial<Terms> & Pick<Terms, 'order_key'>): Terms => ({
  is_virtual: 0, member_account: { nickname: '', mobile: '' }, delivery: { express_type: [] }, modules: [], goods_list: [], available_store_ids: '',
  ...known,
})
export const costsOf = (known: Partial<Costs> & Pick<Costs, 'pay_money'>): Costs => ({
  is_virtual: 0, goods_list: [], goods_num: 1, goods_money: known.pay_money, delivery_money: '0', promotion_money: '0', coupon_money: '0',
  point_money: '0', invoice_money: '0', invoice_delivery_money: '0', member_card_money: '0', coupon_id: 0, max_usable_point: 0,
  ...known,
})

/** The three steps of a checkout, whether they are mere paths or not. */
export function askingAt({ payment, calculate, create }: CheckoutApi) {
  const plain = ({ deliveryTime, address, ...data }: Chosen) => ({ data, async: false as const })
  return {
    payment: (chosen: Chosen): Promise<ApiResponse<Terms>> =>
      typeof payment === 'string' ? sendRequest<typeof payment>({ url: payment, ...plain(chosen) }) : payment(chosen),
    calculate: (chosen: Chosen, terms: Terms): Promise<ApiResponse<Costs>> =>
      typeof calculate === 'string' ? sendRequest<typeof calculate>({ url: calculate, ...plain(chosen) }) : calculate(chosen, terms),
    create: (chosen: Chosen): Promise<ApiResponse<string>> =>
      typeof create === 'string' ? sendRequest<typeof create>({ url: create, ...plain(chosen) }) : create(chosen),
  }
}
