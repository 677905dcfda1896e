/**
 * Attempts to pay of which nobody knows yet how they have ended. The notes outlive their page, and all pages and tabs see them:
 * whoever pays for the same thing there learns of them first. They only name bills, which the shop then tells.
 */
import { TIMEOUT } from '@/shell/phone/http'
import { getStorage, setStorage } from '@/shell/phone/storage'
import { lastMemberId } from '@/store/state'
import type { PayInfo, PayTypeCode } from '@/types/payment'
import { isRecent, serverNow } from '../serverClock'
import { listOf } from '../values/json'

export interface Attempt {
  id: number
  out_trade_no: string
  order_id?: number
  /** What it is for, as its page calls it. */
  subject?: string
  /** The platform that takes the money; empty for the balance. */
  pay_type: PayTypeCode | ''
  /**
   * Whether the member's phone was asked to pay, or what it has said. A phone that says "cancelled" may have paid all the same, so a
   * payment that has `ended` is still looked for, but keeps nobody from paying again.
   */
  phone?: 'asked' | 'paid' | 'ended'
  member_id?: number
  since: number
  /** The clients that have opened its result, and when the first did. */
  told?: { by: number[], at: number }
  /** Data that the page needs to show the result, such as the number of the gift. */
  about?: Record<string, number | string>
}

const KEY = 'paymentAttempts'
const MOST = 20
/** How long order pages ask whether a payment has reached the shop, in milliseconds. */
const MINUTES = 10 * 60_000
/** How long a payment is looked for that the phone calls cancelled. */
const HOUR = 3_600_000
/** A page that is already being loaded anew can't show the result any more, so another client may show it again for so long. */
const RELOADING = 10_000
/** This client, until it is loaded anew. */
const client = Math.random()

const isOpen = ({ told, phone, since }: Attempt) => told
  ? !told.by.includes(client) && isRecent(told.at, RELOADING)
  : phone !== 'ended' || isRecent(since, HOUR)
const all = () => listOf<Attempt>(getStorage(KEY))

export type Payable = Pick<PayInfo, 'out_trade_no' | 'order_id'>
/** What has no serial yet is the same as nothing else. */
export const isSame = (one: Payable, other: Payable) =>
  (one.out_trade_no !== '' && one.out_trade_no === other.out_trade_no) || (Number(one.order_id) > 0 && Number(one.order_id) === Number(other.order_id))

/** Whether the result of a payment has been opened. */
export const isTold = (bill: Payable) => all().some(attempt => attempt.told && isSame(attempt, bill))

/** The member has just confirmed; his bill may have yet to be made. */
export const confirmed = (subject?: string): Attempt =>
  ({ id: Math.random(), out_trade_no: '', subject, pay_type: '', member_id: lastMemberId(), since: serverNow() })

/** Several attempts at one bill may be open: what is heard of one says nothing of the others. */
export function note(attempt: Attempt): Attempt {
  if (!isTold(attempt)) setStorage(KEY, [...all().filter(({ id }) => id !== attempt.id), attempt].slice(-MOST))
  return attempt
}

/** Whether somebody still waits for this: another tab may have paid meanwhile, in another way. */
export const isOpenStill = ({ id }: Attempt) => all().some(attempt => attempt.id === id && !attempt.told)

/** The member reads now that money for this bill is back. Of several attempts at it nobody knows which one had paid. */
export const forgetBill = (bill: Payable) => setStorage(KEY, all().filter(attempt => !isSame(attempt, bill)))

/** Whether there is still something to tell of this attempt. */
export const isNoted = ({ id }: Attempt) => all().some(attempt => attempt.id === id)

/** This attempt has ended without a payment. */
export const forget = (ended: Attempt) => setStorage(KEY, all().filter(({ id }) => id !== ended.id))

/** The member pays again, whatever becomes of these. What a phone was asked for may still arrive, and isn't forgotten. */
export function dismiss(earlier: Attempt[]): void {
  const isDismissed = ({ id }: Attempt) => earlier.some(attempt => attempt.id === id)
  setStorage(KEY, all().flatMap(attempt => !isDismissed(attempt) ? attempt : attempt.phone ? { ...attempt, phone: 'ended' } : []))
}

/** Notes that it has been opened here. */
export const tell = (bill: Payable) => setStorage(KEY, all().map(attempt => isSame(attempt, bill)
  ? { ...attempt, told: { at: attempt.told?.at ?? serverNow(), by: [...attempt.told?.by ?? [], client] } }
  : attempt))

const own = () => all().filter(attempt => isOpen(attempt) && attempt.member_id === lastMemberId())

/**
 * The member's attempts to pay for this, and first of all one that may still arrive: for a bill, whatever its serial is by now, or
 * for a subject.
 */
export function attemptsFor(wanted: Payable | string): Attempt[] {
  const likelihood = (attempt: Attempt) => Number(mayArrive(attempt)) + Number(attempt.phone === 'paid')
  return own().filter(attempt => typeof wanted === 'string' ? attempt.subject === wanted : isSame(attempt, wanted)).reverse()
    .sort((one, other) => likelihood(other) - likelihood(one))
}

/** The member's attempts of the last minutes. */
export const recentAttempts = () => own().filter(({ since, out_trade_no }) => out_trade_no && isRecent(since, MINUTES))

/** Whether money is likely to be on its way to a bill that the shop calls unpaid. Another tab may have learnt more of it meanwhile. */
export function mayArrive(attempt: Attempt): boolean {
  const { phone, pay_type, since } = all().find(({ id }) => id === attempt.id) ?? attempt
  return phone === 'asked' || phone === 'paid' || (!pay_type && isRecent(since, TIMEOUT))
}
