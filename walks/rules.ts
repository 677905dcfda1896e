/** Rules that hold whatever happens: only a tap orders and pays, as shown and once; members are told what they have paid; the books add up. */
import type { Bill } from '../server/areas/pay/bills'
import type { Tab } from './browser'
import { clock } from './clock'
import { screenOf, wordsOn, type Read } from './screen'
import { balanceEntries, billIn, glance, isClosed, memberOf, pointsFor, purchaseOf, walkers, type Walker } from './shop'

/** A tap by which the member orders or pays. */
export interface Consent {
  by: Walker
  at: number
  read: Read
  /** How often the shop had changed something by then. */
  changes: number
  /** The deed that has taken it back since. */
  ended?: string
}

export type Consents = { [What in 'order' | 'pay']?: Consent }

/** Milliseconds after which nobody expects a tap to do anything more. */
const LASTS = 200_000

interface Payment {
  by: number
  kind: string
  subject?: number
  way: string
  /** The moment and the page of the tap. */
  at: number
  page: Tab['page']
  /** When the member has read that it went through. */
  seen?: number
  /** The member has read at least that it may have. */
  warned?: boolean
  /** The phone has said that it was called off. */
  denied?: boolean
  /** When the shop heard of it, if that wasn't at once. */
  heard?: number
  /** The shop has given it back, and whether the member has read so. */
  back?: 'untold' | 'told'
}

/** A page names the order that these are for. Whatever else is paid for gets a new bill each time. */
const ordered = ['order', 'presale', 'presalefinal', 'pointexchange', 'giftcardorder']

/** By these words the member sees that he has paid, where no page tells it whose address names the bill. */
const news: Record<string, RegExp> = {
  tip: /打赏成功/, membercard: /已开通/, blindbox: /已为您存放至盒柜|盲盒还没有打开/, lottery: /支付成功，点击立即抽奖|· 已支付|恭喜你获得|没有中奖|连抽结果/,
}

export class Rules {
  readonly faults: string[] = []
  private readonly payments: Payment[] = []
  private readonly bills = new Set<Bill>()
  /** Two members who buy the same from one page make two purchases. */
  private readonly orders: { purchase: number, bill: Bill }[] = []
  private questions: number[] = []
  private changes = 0
  private readonly entries = new Set(balanceEntries())

  constructor(private readonly say: (words: string) => void) {}

  broken(rule: string, words = ''): void {
    this.say(`!!! ${rule}${words && `: ${words}`}`)
    this.faults.push(words ? `${rule}: ${words}` : rule)
  }

  /** Whether something still goes by a tap, and by one of the member's whose order or money it is. */
  private allows(consent: Consent | undefined, what: string, member_id?: number): consent is Consent {
    if (!consent || clock.time - consent.at > LASTS) this.broken(`${what} without a tap`)
    else if (member_id && memberOf(consent.by).member_id !== member_id) this.broken(`${what} by another member`)
    else if (consent.ended) this.broken(`${what} after "${consent.ended}"`)
    else return true
    return false
  }

  /** The shop has answered a request that was sent by this tap, from the checkout of this purchase. */
  answered(data: unknown, orders: boolean, consent: Consent | undefined, purchase: number, page: Tab['page']): void {
    const bill = billIn(data)
    if (orders && bill && ordered.includes(bill.kind) && !this.bills.has(bill)) {
      this.say(`    ordered: ${bill.pay_body} for ${bill.cents / 100}`)
      if (this.allows(consent, 'ordered', bill.member_id)) this.compare(consent, bill)
      const isTwin = (other: Rules['orders'][0]) => other.purchase === purchase && other.bill.member_id === bill.member_id && !isClosed(other.bill)
      if (this.orders.some(isTwin)) this.broken('two orders of one purchase')
      this.orders.push({ purchase, bill })
    }
    if (bill) this.bills.add(bill)
    const { taken, entry } = this.moved()
    if (!taken) return
    const isAllowed = this.allows(consent, 'charged', entry.member_id)
    // Whoever asks for draws names no price, so nothing can be told of one that changes at that moment.
    const isPriced = entry.from_type !== 'lottery' || consent?.changes === this.changes
    if (isAllowed && isPriced) this.compareCharge(consent.read.balance, taken)
    this.paid({
      by: entry.member_id, kind: entry.from_type, subject: entry.type_tag, way: `balance ${taken / 100}`, at: consent?.at ?? clock.time, page,
    })
  }

  /** The shop has heard of what was paid on the phone: it takes the rest from the balance, or gives back what came in vain. */
  heard(payment: Payment, balance?: number): void {
    const { taken, entry } = this.moved()
    this.say('    the shop has heard of the payment')
    if (entry?.from_type === 'refund') payment.back = 'untold'
    payment.heard = clock.time
    if (taken) this.compareCharge(balance, taken)
  }

  private compareCharge(read: number | undefined, taken: number): void {
    if (read !== undefined && read !== taken) this.broken('charged other than shown', `${read / 100} -> ${taken / 100}`)
  }

  /** The money that has left the balances since the last look. */
  private moved() {
    const latest = balanceEntries().filter(entry => entry.from_type !== 'adjust' && !this.entries.has(entry))
    for (const entry of latest) this.entries.add(entry)
    return { entry: latest[0]!, taken: latest.reduce((sum, { account_data }) => sum + Math.max(0, -account_data), 0) }
  }

  /** Prices, stocks or what the member has are others now, so that a page may show what was before. */
  shopChanges(): void {
    this.changes++
  }

  /** The member taps now. */
  consent(by: Walker, read: Read): Consent {
    return { by, read, at: clock.time, changes: this.changes }
  }

  private compare({ by, read, changes }: Consent, bill: Bill): void {
    const purchase = purchaseOf(bill)
    const { delivery, receiver, points, coupon_id } = purchase ?? {}
    const made: Partial<Read> = {
      // What the shop changes after the tap the member reads before paying.
      ...changes === this.changes && {
        sum: bill.cents - (bill.fromBalance ?? 0), ...delivery?.name && { address: `${receiver!.full_address} ${receiver!.address}` },
      },
      ...delivery?.name && { delivery: delivery.title },
      ...bill.kind === 'order' && { points: points! > 0, coupon: coupon_id! > 0 },
      ...bill.kind === 'pointexchange' && { exchange: pointsFor(bill) },
    }
    const isMixedUp = Object.entries(walkers).some(([other, { records }]) => other !== by && records.test(JSON.stringify(purchase ?? '')))
    if (isMixedUp) this.broken('ordered with what another member has filled in')
    for (const key of Object.keys(made) as (keyof Read)[]) {
      if (read[key] !== undefined && read[key] !== made[key]) this.broken('ordered other than shown', `${key} ${read[key]} -> ${made[key]}`)
    }
  }

  /** The phone asks the member to pay. */
  asksToPay(consent: Consent | undefined, cents: number): void {
    this.say(`    the phone asks for ${cents / 100}`)
    if (!this.allows(consent, 'phone sheet')) return
    const { phone = cents } = consent.read
    if (phone !== cents) this.broken('phone sheet other than shown', `${phone / 100} -> ${cents / 100}`)
  }

  paid(payment: Payment): Payment {
    this.say(`    paid: ${payment.kind} by ${payment.way}`)
    const { by, kind, subject, page, at } = payment
    // Of what the phone has denied only the shop can tell, once it has heard.
    const isKnown = ({ denied, heard = Infinity }: Payment) => !denied || heard < at
    const isSame = (other: Payment) => !other.back && isKnown(other) && other.by === by && other.kind === kind
      && (ordered.includes(kind) ? other.subject === subject : other.page.path === page.path && (other.seen ?? Infinity) > at)
    for (const other of this.payments.filter(isSame)) {
      if (!this.questions.some(asked => asked > Math.min(other.at, at))) this.broken('paid twice without a question', `${other.way}, then ${payment.way}`)
    }
    this.payments.push(payment)
    return payment
  }

  get isTellingDue() { return this.payments.some(({ seen, back }) => back ? back === 'untold' : !seen) }

  /** Whether this purchase is paid for, and the member knows it. */
  isSeen(purchase: number): boolean {
    const bill = this.orders.findLast(order => order.purchase === purchase)?.bill
    return this.payments.some(({ kind, subject, seen }) => kind === bill?.kind && subject === bill.subject && seen)
  }

  /** Whether a page that sells again and again has already brought something, and the member knows it. */
  isPaidOn({ path }: Tab['page']): boolean {
    return this.payments.some(({ kind, page, seen, warned, back }) => !ordered.includes(kind) && (seen || warned) && !back && page.path === path)
  }

  /** The member knows of the danger to pay twice. */
  agreed(): void {
    this.questions.push(clock.time)
  }

  /** Looks at what the member sees of all payments. */
  look(tab: Tab): void {
    const words = wordsOn(tab)
    for (const payment of this.payments) {
      const bill = [...this.bills].find(({ kind, subject }) => kind === payment.kind && subject === payment.subject)
      const names = [...bill?.serials ?? [], `order_id=${payment.subject}`]
      if (names.some(name => tab.url.includes(name)) || news[payment.kind]?.test(words)) payment.seen ??= clock.time
      const { question } = screenOf(tab)
      if (/付款|付两次款/.test(question)) payment.warned = true
      if (payment.back && /已退回/.test(question)) payment.back = 'told'
    }
  }

  /** `page` is the last one. What was paid for on others stands in the member's lists. */
  end({ path, window }: Tab['page'], words: string, member_id: number): void {
    if (!this.payments.length && /支付成功|打赏成功/.test(words)) this.broken('told of a payment that nobody has made')
    // A member who has agreed to pay twice knows of the first payment.
    const isDue = ({ by, kind, seen, warned, back, page }: Payment) => !this.questions.length && by === member_id
      && !ordered.includes(kind) && !seen && !warned && !back && page.path === path && page.window === window
    const untold = this.payments.find(isDue)
    if (untold) this.broken('paid and not told', untold.way)
    const back = this.payments.find(({ by, back, page }) => by === member_id && back === 'untold' && page.window === window)
    if (back) this.broken('paid back and not told', back.way)
    const audit = glance<unknown[]>('memberaccount/audit')
    if (audit.length) this.broken('the books are wrong', JSON.stringify(audit))
  }
}
