/** The members' bills. Each is settled once, whatever phones and networks do. */
import { randomBytes } from 'node:crypto'
import type { PayInfo } from '@/types/payment'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { changeAccount, heldBy, spendableBy, type Entry } from '../memberaccount/ledger'

export interface Bill {
  /** The newest serial is in use; the earlier ones still lead to this bill. */
  serials: string[]
  /** How many serials, from the first on, are for an amount that has changed since. */
  outdated: number
  member_id: number
  kind: Entry['from_type']
  /** The number of the order, or of whatever else is paid for. */
  subject: number
  pay_body: string
  /** Cents. */
  cents: number
  /** Cents that the member has chosen to pay from the balances; the platform takes the rest. */
  fromBalance?: number
  pay_status: 0 | 2
  /** The cents that the platform and each balance have paid. */
  parts: { platform: number, balance: number, balance_money: number }
}

interface Kind {
  /** Tells whether it can still be paid for. */
  isOpen(subject: number): boolean
  /** Does what follows once it is paid for. */
  settled(bill: Bill): void
  /** Facts for the client, beside the amount. */
  info?(bill: Bill): Partial<PayInfo>
  /** Tells whether balances may pay for it. Without this function they may. */
  takesBalance?(subject: number): boolean
}

const kinds = new Map<string, Kind>()
const till = remember(() => ({ bills: [] as Bill[] }))

/**
 * Declares something that members pay for. The returned function gives the one bill for a `subject`.
 * A bill for nothing is settled at once. `paid` marks purchases from before the shop opened, which were paid through the platform.
 */
export function billKind(kind: Bill['kind'], ways: Kind) {
  kinds.set(kind, ways)
  return (terms: Pick<Bill, 'member_id' | 'subject' | 'pay_body' | 'cents' | 'fromBalance'>, paid = false): Bill => {
    const known = till.bills.find(bill => bill.kind === kind && bill.subject === terms.subject)
    if (known) return known
    const bill: Bill = {
      ...terms, kind, serials: [newSerial()], outdated: 0, pay_status: paid ? 2 : 0,
      parts: { platform: paid ? terms.cents : 0, balance: 0, balance_money: 0 },
    }
    till.bills.push(bill)
    if (!paid && bill.cents <= (bill.fromBalance ?? 0)) settle(bill, 0)
    return bill
  }
}

/** A serial that nobody can guess, since anybody who knows it may ask about its bill. */
const newSerial = () => `TV${randomBytes(12).toString('hex')}`

export const serialOf = ({ serials }: Bill) => serials.at(-1)!

/** Gives a bill a new serial. The platform takes one amount for each serial, so another amount needs another serial. */
export function renewSerial({ serials }: Bill): string {
  serials.push(newSerial())
  return serials.at(-1)!
}

/** Ends the serials for which the member has seen another amount: nothing can be paid by them any more. */
function outdate(bill: Bill) {
  bill.outdated = bill.serials.length
  renewSerial(bill)
}

export const isOutdated = ({ serials, outdated }: Bill, serial: string) => serials.indexOf(serial) < outdated

export function changeBill(bill: Bill, cents: number) {
  bill.cents = cents
  outdate(bill)
  if (!cents) settle(bill, 0)
}

/** Changes the part of a bill that the member pays from the balances. */
export function changeBalance(bill: Bill, fromBalance: number) {
  if (bill.pay_status || bill.fromBalance === fromBalance) return
  bill.fromBalance = fromBalance
  outdate(bill)
  if (bill.cents <= fromBalance) settle(bill, 0)
}

export const billWith = (serial: string) => till.bills.find(({ serials }) => serials.includes(serial)) ?? refuse('支付单据不存在')

export const isPayable = ({ kind, subject, pay_status }: Bill) => !pay_status && kinds.get(kind)!.isOpen(subject)

export const takesBalance = ({ kind, subject }: Bill) => kinds.get(kind)!.takesBalance?.(subject) ?? true

/**
 * Settles a bill. `platform` cents have come from the platform; the rest comes from the balances, stored value first.
 * Nothing moves unless all of it can.
 */
export function settle(bill: Bill, platform: number) {
  if (!isPayable(bill)) refuse('该订单已支付或已关闭')
  const rest = bill.cents - platform
  if (rest && !takesBalance(bill)) refuse('不能使用余额支付')
  const balance = Math.min(rest, heldBy(bill, 'balance'))
  const balance_money = rest - balance
  if (rest < 0 || rest > spendableBy(bill)) refuse('余额不足')
  const entry = { member_id: bill.member_id, from_type: bill.kind, remark: bill.pay_body, type_tag: bill.subject }
  changeAccount({ ...entry, account_type: 'balance', account_data: -balance })
  changeAccount({ ...entry, account_type: 'balance_money', account_data: -balance_money })
  bill.pay_status = 2
  bill.parts = { platform, balance, balance_money }
  kinds.get(bill.kind)!.settled(bill)
}

/** Settles a bill with other bills that the member has paid already. */
export function settleWith(paid: Bill[], bill: Bill) {
  settle(bill, bill.cents)
  const sum = (part: keyof Bill['parts']) => paid.reduce((sum, { parts }) => sum + parts[part], 0)
  bill.parts = { platform: sum('platform'), balance: sum('balance'), balance_money: sum('balance_money') }
}

/** The way in which a bill was paid, in words; empty when nothing was due. */
export const wayOfPaying = ({ cents, parts }: Bill) => !cents ? '' : parts.platform ? '在线支付' : '余额支付'

export const infoOf = (bill: Bill): PayInfo => ({
  out_trade_no: serialOf(bill), pay_status: bill.pay_status, pay_body: bill.pay_body, order_id: 0, event: '', return_url: '',
  pay_money: moneyText(bill.pay_status ? bill.parts.platform : bill.cents - (bill.fromBalance ?? 0)),
  balance: moneyText(bill.parts.balance), balance_money: moneyText(bill.parts.balance_money),
  ...kinds.get(bill.kind)!.info?.(bill),
})
