import type { CalculateData, CheckoutFields, PaymentData } from '@/types/checkout'
import type { Endpoints, Path } from '@/types/endpoints'
import type { Reply } from '../ask'
import type { Route } from '../page/pageTable'
import type { Check, Submission } from './checks'
import type { PromotionInfo } from './fullReduction'

type Till = Extract<Path, `${string}ordercreate/${string}` | `/blindbox/api/order/${string}`>
/** Other things than goods are ordered under such names, too. */
type Answering<Data> = { [P in Till]: Endpoints[P] extends { asked: CheckoutFields, answer: Data } ? P : never }[Till]

type Line<List> = NonNullable<List> extends (infer One)[] ? One & { sku_id: number } : never

/** What a checkout begins with, as its screen and its checks read it: see `termsOf`. */
export interface Terms extends PaymentData {
  modules: string[]
  available_store_ids: string
  goods_list: Line<PaymentData['goods_list']>[]
  /** It isn't brought to anybody, and nobody is called about it. */
  needsNoBuyer?: boolean
  /** Where one answer tells the amounts, too. */
  costs?: Costs
}

export type PricedLine = Line<CalculateData['goods_list']>

export interface Costs extends Required<Omit<CalculateData, 'delivery' | 'config' | 'goods_list'>>, Pick<CalculateData, 'delivery' | 'config'> {
  goods_list: PricedLine[]
  /** Where each calculation has a key of its own. */
  order_key?: string
}

/** What the member has chosen, and what some shops' endpoints want to hear besides. */
export interface Chosen extends CheckoutFields {
  /** When it is fetched or brought, in words. */
  deliveryTime?: string
  /** Where it is brought, as far as the shop has told it. */
  address?: NonNullable<NonNullable<CalculateData['delivery']>['member_address']>
}

/** The path of an endpoint, or what asks one that speaks otherwise: see `endpoint`. */
export interface CheckoutApi {
  payment: Answering<PaymentData> | ((chosen: Chosen) => Promise<Reply<Terms>>)
  calculate: Answering<CalculateData> | ((chosen: Chosen, terms: Terms) => Promise<Reply<Costs>>)
  /** The key of its terms makes one order, so a lost answer is asked for "twice". */
  create: Answering<string> | ((chosen: Chosen) => Promise<Reply<string>>)
}

/** What tells one checkout from another. */
export interface CheckoutKind {
  api: CheckoutApi
  /** Where the buying page has left what is bought. */
  createDataKey: string
  /** What an activity adds. */
  promotion?: (data: PaymentData) => PromotionInfo | undefined
  /** Where its orders are kept, if not among the ordinary ones. */
  orders?: Route
  /** Where an order leads that costs nothing, 'order' being its own page; elsewhere it is paid like any other. */
  free?: Route | 'order'
  /** Where a member finds what he has paid for here, once the record of it is gone. */
  bought?: Route
  /** What can't be had as it was chosen may be had otherwise: its member goes back to where he chose it, and not home. */
  rechosen?: boolean
  /** What it takes besides the money still due: points, or what the balance may pay. Only its terms tell. */
  takes?: (terms: Terms) => number | string
  /** The member settles how he pays before there is an order. */
  paysFirst?: boolean
  /** The shop reaches the buyer by phone, and not in his game. */
  byPhone?: boolean
  /** Who closes the message or the invoice without confirming it keeps what he has typed. */
  keepsEdits?: boolean
  /** What may still be missing; without it what `byPhone` says. */
  checks?: Check<Submission>[]
  /** Nobody chooses the hour of what comes some day. */
  untimed?: boolean
  /** What the hour is called at which he fetches it; elsewhere he doesn't see it. */
  pickupTime?: string
  /** Another hour may cost something else. */
  pricesTime?: boolean
  /** Today and tomorrow are called so, and not by their dates. */
  saysToday?: boolean
  /** He chooses the hour himself, else the first that there is: always, once he has taken another store, or only where he fetches it there. */
  asksTime?: 'fetchedElsewhere' | 'elsewhere' | 'always'
}
