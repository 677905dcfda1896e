/** Asks and changes the stand-in shop, which runs in this process, and looks up what it keeps for the members. */
import type { IncomingMessage } from 'node:http'
import { controls, glances } from '../server/desk/controls'
import { newId } from '../server/desk/clock'
import { Form } from '../server/desk/form'
import { written } from '../server/desk/handwriting'
import { answer } from '../server/desk/shop'
import { accountNamed, accountWith, type Account } from '../server/areas/member/members'
import { entriesOf } from '../server/areas/memberaccount/ledger'
import { addressesOf, book } from '../server/areas/memberaddress/addresses'
import { allOrders } from '../server/areas/order/book'
import type { Purchase } from '../server/areas/order/record'
import { billWith, type Bill } from '../server/areas/pay/bills'
import { exchangesOf } from '../server/areas/pointexchange/exchanges'
import { ordersOf as presaleOrdersOf } from '../server/areas/presale/orders'

export type Fields = Record<string, string | number>

/**
 * The two members of a walk, by their accounts. The phone belongs to the first one, and the second one may log in on it.
 * `records` finds their data in an order.
 */
export const accounts = {
  user: { name: '林', records: /林|小满|13800010001/ },
  newbie: { name: '柚', records: /柚|13900010005/ },
}
export type AccountName = keyof typeof accounts
export const memberOf = (account: AccountName) => accountNamed(account)

/** Gives both members the points, money and addresses that they need to buy anything. */
export async function equip(): Promise<void> {
  for (const account in accounts) await control('memberaccount/adjust', { account, account_type: 'point', amount: 100_000 })
  await control('memberaccount/adjust', { account: 'newbie', account_type: 'balance', amount: 400 })
  const [owner, friend] = [accountNamed('user'), accountNamed('newbie')]
  friend.mobile = '13900010005'
  const { member_id, mobile } = friend
  book.addresses.push(...addressesOf(owner, 1).map(address => ({ ...address, id: newId(), member_id, mobile, name: '阿柚' })))
}

function formOf(method: string, fields: Fields): Promise<Form> {
  const form = new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, String(value)]))
  const request = {
    method, headers: { host: 'shop.example', 'content-type': 'application/x-www-form-urlencoded' },
    async* [Symbol.asyncIterator]() { if (method === 'POST') yield Buffer.from(form.toString()) },
  }
  return Form.of(request as unknown as IncomingMessage, method === 'POST' ? new URLSearchParams() : form)
}

export async function askShop(path: string, method: string, fields: Fields) {
  const { status, envelope } = await answer(path, () => formOf(method, fields))
  return { status, text: written(envelope), data: envelope.data as unknown }
}

/** Changes the shop by one of the controls that testers have under `/dev/`. */
export const control = async <Result = unknown>(name: string, fields: Fields = {}) => controls.get(name)!.run(await formOf('POST', fields)) as Result
/** Reads the shop by one of the testers' glances. */
export const glance = <Result>(name: string) => glances.get(name)!.read() as Result

/** The bill whose serial is in this answer, if there is one. */
export function billIn(data: unknown): Bill | undefined {
  const serial = typeof data === 'string' ? data : Object(data).out_trade_no
  try {
    return typeof serial === 'string' && serial ? billWith(serial) : undefined
  } catch {
    return undefined
  }
}

/** The goods, delivery, points and so on with which the checkout made the order of this bill. */
export function purchaseOf({ kind, subject, member_id }: Bill): Purchase | undefined {
  const member = accountWith(member_id)
  if (kind === 'order') return allOrders().find(({ order_id }) => order_id === subject)?.purchase
  if (kind === 'pointexchange') return exchangesOf(member).find(({ order_id }) => order_id === subject)?.purchase
  return kind === 'presale' ? presaleOrdersOf(member).find(({ id }) => id === subject)?.purchase : undefined
}

const CLOSED = -1
/** Whether the shop has closed the order of this bill, as it does when nobody pays in time. */
export const isClosed = ({ kind, subject }: Bill) =>
  kind === 'order' && allOrders().find(({ order_id }) => order_id === subject)?.order_status === CLOSED

export const newestOrderOf = ({ member_id }: Account) => allOrders().findLast(order => order.member_id === member_id)

/** All changes of both members' balances. */
export const balanceEntries = () => Object.keys(accounts).flatMap(account => entriesOf(accountNamed(account), ['balance', 'balance_money']))

/** The points that the member paid for the exchange of this bill. */
export const pointsFor = ({ subject, member_id }: Bill) => -entriesOf({ member_id }, ['point'])
  .find(({ from_type, type_tag }) => from_type === 'pointexchange' && type_tag === subject)!.account_data
