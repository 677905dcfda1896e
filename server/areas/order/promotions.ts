/** Activities that sell goods, and what each of them changes in its orders. */
import type { Entry } from '../memberaccount/ledger'
import type { Order } from './record'

interface Ways {
  /** The activity's name, as buyers read it. */
  name: string
  /** Runs once the order is paid for, in place of handing it over. */
  paid?: (order: Order) => void
  /** Runs when the order closes, either unpaid or wholly refunded. */
  closed?: (order: Order) => void
  /** The ledger's source for the points that a refund gives back. */
  pointsBack?: (order: Order) => Pick<Entry, 'from_type' | 'type_tag'>
  /** The state of the activity for this buyer, in a few words. */
  state?: (order: Order) => string
  /** When the shop plans to send the order, in seconds. */
  sendsAt?: (order: Order) => number
  /** True while the activity is undecided: a paid order is then neither sent, written off nor refunded. */
  waits?: (order: Order) => boolean
  /** Its goods can only be refunded together. */
  isWhole?: boolean
  /** Its orders can't be refunded. */
  isFinal?: boolean
}

const kinds = new Map<string, Ways>()

export const promotionKind = (type: string, ways: Ways) => void kinds.set(type, ways)

export const promotionOf = ({ promotion }: Order) => promotion && kinds.get(promotion.type)

export const isHeld = (order: Order) => promotionOf(order)?.waits?.(order) ?? false
