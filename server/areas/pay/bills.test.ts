/*
 * Checks directly on the ledger and the bills, without endpoints, that a bill draws on its sources
 * in order, settles once and moves nothing when it is refused.
 */
import { expect, test } from 'vitest'
import { heldBy } from '../memberaccount/ledger'
import { accountNamed } from '../member/members'
import { billKind, billWith, infoOf, serialOf, settle } from './bills'

const member = accountNamed('user')
const settled: number[] = []
const billFor = billKind('order', { isOpen: () => true, settled: ({ subject }) => settled.push(subject) })

const terms = (subject: number, cents: number) => ({ member_id: member.member_id, subject, cents, pay_body: '耳机' })

test('a bill is settled once: stored value goes first, then cash, and nothing moves unless all of it can', () => {
  const stored = heldBy(member, 'balance')
  const bill = billFor(terms(7001, stored + 500))
  expect(billFor(terms(7001, stored + 500))).toBe(bill)

  // The platform's 200 cents leave stored + 300 to pay. Stored value covers its part down to 0,
  // and the other balance gives the last 300, hence '3.00'.
  settle(bill, 200)
  expect(infoOf(bill)).toMatchObject({ pay_status: 2, pay_money: '2.00', balance: (stored / 100).toFixed(2), balance_money: '3.00' })
  expect(() => settle(bill, 0)).toThrow('已支付')
  expect(settled).toEqual([7001])

  const cash = heldBy(member, 'balance_money')
  // Stored value is used up by now, so this bill is one cent more than the member has.
  const dear = billFor(terms(7002, cash + 1))
  expect(() => settle(dear, 0)).toThrow('余额不足')
  expect(heldBy(member, 'balance_money')).toBe(cash)
  expect(billWith(serialOf(dear)).pay_status).toBe(0)
})

test('a bill that costs nothing is settled at once', () => {
  expect(billFor(terms(7003, 0)).pay_status).toBe(2)
})
