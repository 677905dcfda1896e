/**
 * What is being bought at the checkouts, until it is known what has become of it. The buying page leaves what it sells under a key
 * of the checkout's. From there on each checkout has a record of its own, and the page's address names it: a reload finds it
 * again, and another tab has another one.
 */
import { usePage } from '@/shell/page'
import { getStorage, setStorage } from '@/shell/phone/storage'
import { changeQuery } from '@/shell/stack'
import { store } from '@/store/state'
import type { CheckoutFields } from '@/types/checkout'
import { isRecent, serverNow } from '../serverClock'
import { listOf, recordOf } from '../values/json'
import type { Chosen } from './checkoutKind'

/** An order that was sent, as long as nobody knows what has become of it. The shop makes one order of a key at most. */
interface Sent {
  order_key: string
  /** What was chosen then; empty if it was sent again with other choices. */
  choices: string
}

/** Without either of them the member is still choosing. */
interface Progress {
  sent?: Sent
  /** The serial of the order that was made; empty for an order without a bill. */
  out_trade_no?: string
  /** The member has yet to see the payment of that order. */
  unseen?: boolean
}

interface Purchase extends Progress {
  id: string
  key: string
  bought: CheckoutFields
  /** What the member has chosen and filled in at the checkout itself, until there is an order. */
  said: Chosen
  /** Whose it is: the phone may be in other hands by now. */
  member_id?: number
  since: number
  /** A buying page has handed over something new since, even if it was the same goods. */
  past?: boolean
}

export const PURCHASES = 'purchases'
const MOST = 10
/** How long an order waits for its payment, in milliseconds. */
const HALF_HOUR = 30 * 60_000
/** How long it is kept what a member has told about himself, in milliseconds. */
const DAY = 24 * 3_600_000

const isOwn = ({ member_id }: Purchase) => !member_id || member_id === store.memberInfo?.member_id
const handedOver = (key: string) => recordOf<CheckoutFields>(getStorage(key))
const sells = (key: string) => {
  const wanted = JSON.stringify(handedOver(key))
  return (purchase: Purchase) => purchase.key === key && isOwn(purchase) && JSON.stringify(purchase.bought) === wanted
}

/** Nothing about the member himself, but still what he didn't want to spend. */
const sparing = ({ coupon, is_point }: Chosen): Chosen => ({ ...coupon && { coupon }, ...is_point !== undefined && { is_point } })

const all = () => listOf<Purchase>(getStorage(PURCHASES))
  .map(purchase => isRecent(purchase.since, DAY) ? purchase : { ...purchase, sent: undefined, said: sparing(purchase.said) })

/** What a buying page leaves for the checkout that it opens then. */
export function handOver(key: string, order: object): void {
  setStorage(key, order)
  setStorage(PURCHASES, all().map(purchase => purchase.key === key ? { ...purchase, past: true } : purchase))
}

/** Whether what was handed over last has become an order. */
export const isOrdered = (key: string) => all().findLast(sells(key))?.out_trade_no !== undefined

/** The member sees that his order is paid: if he chooses the same goods again, he buys them once more. */
export const showPaid = (serial: string) =>
  setStorage(PURCHASES, all().map(purchase => purchase.out_trade_no === serial ? { ...purchase, unseen: false } : purchase))

export function usePurchase(key: string) {
  const page = usePage()
  let own: Purchase | undefined
  let again = false
  /** What the member has chosen on this page. In another tab he may choose otherwise for the same purchase. */
  let chosen: Chosen = {}

  /** Read from the storage each time: while this page is open, another page or tab may change the purchase. */
  const present = () => all().find(({ id }) => id === own?.id) ?? own

  function keep(changed: Purchase): void {
    own = changed
    const others = all().filter(({ id }) => id !== changed.id)
      // With an order, what was left unfinished before is over, too.
      .map(other => other.past && changed.out_trade_no !== undefined ? { ...other, said: sparing(other.said) } : other)
    setStorage(PURCHASES, [...others, changed].slice(-MOST))
  }

  const memberId = () => store.memberInfo?.member_id
  const another = (bought: CheckoutFields, said: Chosen = {}): Purchase =>
    ({ id: `${serverNow()}${Math.random()}`, key, bought, said, member_id: memberId(), since: serverNow() })

  function begin(purchase: Purchase): Purchase {
    keep(purchase)
    changeQuery(page, { ...page.query, purchase: purchase.id })
    return purchase
  }

  /** For a checkout whose address names no purchase of the member's. */
  function next(known: Purchase[]): Purchase {
    const latest = known.filter(sells(key)).filter(({ since }) => isRecent(since, HALF_HOUR))
    // If nothing has been handed over since, the member goes on with the purchase that he left.
    const left = latest.findLast(({ past }) => !past)
    const unheard = left ?? latest.findLast(({ sent, unseen }) => sent || unseen)
    again = unheard?.past === true
    if (unheard) return unheard
    // Who looks at the goods once more before he buys it finds his choices again, but for the form of the goods: he has just filled it in there.
    const { form_data: { goods_form, ...form_data } = {}, ...said } = latest.at(-1)?.said ?? {}
    return another(handedOver(key), { ...said, form_data })
  }

  return {
    /** Called each time the checkout begins. */
    take(): Purchase {
      const known = all()
      const mine = known.find(({ id }) => id === page.query.purchase)
      own = mine && isOwn(mine) ? mine : begin(next(known))
      chosen = own.said
      return own
    },
    /**
     * The member has chosen the same goods once more, not knowing that his first order may have been made. It isn't made twice, but
     * it may have been paid or closed elsewhere.
     */
    isAgain: () => again,
    /** The same goods once more, as if nothing had been ordered yet; `said` is what he has already chosen for it. */
    renew(said: Chosen = {}): void {
      again = false
      chosen = said
      begin(another(own!.bought, said))
    },
    progress: (): Progress => present() ?? {},
    note({ out_trade_no, sent, unseen }: Progress): void {
      const known = present()
      const said = out_trade_no === undefined ? known?.said ?? {} : {}
      // Where his login has just ended, it is still his.
      if (known) keep({ ...known, said, out_trade_no, sent, unseen, since: serverNow(), member_id: memberId() ?? known.member_id })
    },
    said: () => chosen,
    /** After a logout nothing more is kept. */
    say(said: Chosen): void {
      chosen = { ...chosen, ...said }
      const known = store.token ? present() : undefined
      if (known && known.out_trade_no === undefined) keep({ ...known, said: chosen })
    },
  }
}

export type OwnPurchase = ReturnType<typeof usePurchase>
