/** Activities that orders come from: what each adds to the life of those that it has sold. */
import type { Entry } from '../memberaccount/ledger'
import type { Order } from './record'

interface Ways {
  /** The activity's name, as buyers read it. */
  name: string
  /** Takes the place of handing the order over once it is paid for. */
  paid?: (order: Order) => void
  /** Runs when the order closes, unpaid or refunded whole. */
  closed?: (order: Order) => void
  /** What the ledger calls the points that a refund gives back. */
  pointsBack?: (order: Order) => Pick<Entry, 'from_type' | 'type_tag'>
  /** How the activity stands for this buyer, in a few words. */
  state?: (order: Order) => string
  /** When the shop means to send it, in seconds. */
  sendsAt?: (order: Order) => number
  /** True while the activity is undecided: a paid order is then neither sent, written off nor refunded. */
  waits?: (order: Order) => boolean
  /** Its goods are given back together or not at all. */
  isWhole?: boolean
  /** Nothing of it can be given back. */
  isFinal?: boolean
}

const kinds = new Map<string, Ways>()

export const promotionKind = (type: string, ways: Ways) => void kinds.set(type, ways)

export const promotionOf = ({ promotion }: Order) => promotion && kinds.get(promotion.type)

export const isHeld = (order: Order) => promotionOf(order)?.waits?.(order) ?? false
