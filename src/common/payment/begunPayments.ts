/**
 * Payments that were begun, and of which nobody knows yet how they have ended. The notes outlive their page, and all pages and
 * tabs see them: whoever pays for the same thing there learns of them first.
 */
import { now } from '@/shell/phone/clock'
import { TIMEOUT } from '@/shell/phone/http'
import { getStorage, setStorage } from '@/shell/phone/storage'
import { store } from '@/store/state'
import type { PayInfo } from '@/types/payment'
import { listOf } from '../values/json'

export interface BegunPayment {
  bill: PayInfo
  /** What it is for, as its page calls it. */
  subject?: string
  member_id?: number
  since: number
  /** Who may still take the money: the shop, from the balance, or the phone. "paid" means that the phone says it has. */
  taking?: keyof typeof lasts
}

const KEY = 'begunPayments'
/** Older notes are ignored: by then the member himself has seen how his payment has ended. */
const HOUR = 3_600_000
/** Milliseconds after which a payment that nobody has heard of any more won't be made. */
const lasts = { balance: TIMEOUT, phone: 240_000, paid: HOUR }

export const ageOf = ({ since }: BegunPayment) => now() - since

const all = () => listOf<BegunPayment>(getStorage(KEY)).filter(payment => ageOf(payment) < HOUR)
const isSame = (one: PayInfo, other: PayInfo) =>
  one.out_trade_no === other.out_trade_no || (Number(one.order_id) > 0 && Number(one.order_id) === Number(other.order_id))

export const newPayment = (bill: PayInfo, subject?: string): BegunPayment => ({ bill, subject, member_id: store.memberInfo?.member_id, since: now() })

export function note(payment: BegunPayment, taking?: BegunPayment['taking']): void {
  setStorage(KEY, [...all().filter(({ bill }) => !isSame(bill, payment.bill)), { ...payment, taking }])
}

export function forget(bill: PayInfo): void {
  setStorage(KEY, all().filter(payment => !isSame(payment.bill, bill)))
}

/** The member's last payment for this: for a bill, whatever its serial is by now, or for a subject. */
export const begunFor = (wanted: PayInfo | string) => all().findLast(({ member_id, bill, subject }) =>
  member_id === store.memberInfo?.member_id && (typeof wanted === 'string' ? subject === wanted : isSame(bill, wanted)))

/**
 * Whether the money for it may still be taken although the shop hasn't got it yet, so that another payment would be a second one.
 * The platform takes one payment a serial, and the shop settles a bill once: who pays by the same serial is only asked when his
 * phone says that he has paid. `serial` is undefined where there will be a new one.
 */
export const mayArrive = (payment: BegunPayment, serial?: string) => payment.taking !== undefined
  && ageOf(payment) < lasts[payment.taking] && (payment.taking === 'paid' || payment.bill.out_trade_no !== serial)
