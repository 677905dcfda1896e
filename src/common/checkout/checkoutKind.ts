import type { CalculateData, CheckoutFields, PaymentData } from '@/types/checkout'
import type { Endpoints, Path } from '@/types/endpoints'
import type { Route } from '../page/pageTable'
import type { PromotionInfo } from './fullReduction'

type Till = Extract<Path, `${string}ordercreate/${string}`>
/** Other things than goods are ordered under such names, too. */
type Answering<Data> = { [P in Till]: Endpoints[P] extends { asked: CheckoutFields, answer: Data } ? P : never }[Till]

/** What tells one checkout from another. */
export interface CheckoutKind {
  api: { payment: Answering<PaymentData>, calculate: Answering<CalculateData>, create: Answering<string> }
  /** Where the buying page has left what is bought. */
  createDataKey: string
  /** What an activity adds. */
  promotion?: (data: PaymentData) => PromotionInfo | undefined
  /** Where its orders are kept, if not among the ordinary ones. */
  orders?: Route
  /** The member settles how he pays before there is an order. */
  paysFirst?: boolean
  /** The shop reaches the buyer by phone, and not in his game. */
  byPhone?: boolean
  /** Nobody chooses the hour of what comes some day. */
  untimed?: boolean
}
