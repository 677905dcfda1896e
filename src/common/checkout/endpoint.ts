/** How a checkout speaks with endpoints of its own. */
import type { CalculateData, Delivery, PaymentData } from '@/types/checkout'
import type { Answer, Asked, Path } from '@/types/endpoints'
import { about, ask, onlyZero, readAs, type Manner, type Reply } from '../ask'
import type { Chosen, CheckoutApi, Costs, Terms } from './checkoutKind'

/** One that is asked what `asked` makes of the member's choices, and whose answer `read` puts into the checkout's words. */
export function endpoint<P extends Path, Data, Known extends unknown[]>(
  url: P, asked: (chosen: Chosen, ...known: Known) => Asked<P>, read: (answer: Answer<P>, chosen: Chosen, ...known: Known) => Data, manner?: Manner,
) {
  return async (chosen: Chosen, ...known: Known): Promise<Reply<Data>> => {
    const reply = await ask(url, ...about(url, asked(chosen, ...known), manner))
    // An answer without its data is for the checkout to tell.
    return readAs((answer: NonNullable<Answer<P>>) => read(answer, chosen, ...known))(reply)
  }
}

/** Lines that have no number of their own are told apart by their places. */
const numbered = <Line extends { sku_id?: number }>(lines: Line[] = []) => lines.map((line, place) => ({ ...line, sku_id: line.sku_id ?? place }))

type Known<Whole, Told extends keyof Whole, Reply> = Pick<Whole, Told> & Omit<Partial<Whole>, 'goods_list'> & Partial<Pick<Reply, keyof Reply & 'goods_list'>>

/** What the shop leaves out that the screen reads. */
export const termsOf = ({ goods_list, ...known }: Known<Terms, 'order_key', PaymentData>): Terms => ({
  is_virtual: 0, member_account: { nickname: '', mobile: '' }, delivery: { express_type: [] }, modules: [], available_store_ids: '',
  ...known, goods_list: numbered(goods_list),
})
export const costsOf = ({ goods_list, ...known }: Known<Costs, 'pay_money', CalculateData>): Costs => ({
  is_virtual: 0, goods_num: 1, goods_money: known.pay_money, delivery_money: '0', promotion_money: '0', coupon_money: '0',
  point_money: '0', invoice_money: '0', invoice_delivery_money: '0', member_card_money: '0', coupon_id: 0, max_usable_point: 0,
  ...known, goods_list: numbered(goods_list),
})

/** What only endpoints with words of their own want to hear stays out. */
export const plain = ({ deliveryTime, address, ...fields }: Chosen) => fields

/** Whom the shop is told where no address says it: he fetches it, or there is nothing to bring. */
export const receiverOf = ({ delivery = {}, member_address }: Chosen) =>
  'delivery_type' in delivery && delivery.delivery_type !== 'store' ? undefined : member_address

/** The three steps of a checkout, whether they are mere paths or not. */
export function askingAt({ payment, calculate, create }: CheckoutApi) {
  return {
    payment: (chosen: Chosen): Promise<Reply<Terms>> => typeof payment === 'string' ? ask(payment, plain(chosen)).then(onlyZero).then(readAs(termsOf)) : payment(chosen),
    async calculate(chosen: Chosen, terms: Terms): Promise<Reply<Costs>> {
      const reply = typeof calculate === 'string' ? await ask(calculate, plain(chosen)).then(onlyZero).then(readAs(costsOf)) : await calculate(chosen, terms)
      // Some shops don't repeat the way that they were asked for.
      const { delivery_type } = chosen.delivery as Partial<Delivery>
      return readAs((costs: Costs): Costs => ({ ...costs, delivery: costs.delivery && { delivery_type, ...costs.delivery } }))(reply)
    },
    create: (chosen: Chosen): Promise<Reply<string>> => typeof create === 'string' ? ask(create, plain(chosen), 'twice').then(onlyZero) : create(chosen),
  }
}
