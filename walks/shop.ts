/** The stand-in shop in this process: what it is asked, and what it has of the member. */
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

/** Those who walk, by their accounts: the phone is the first one's, and may pass into the hands of the other. */
export const walkers = {
  user: { name: '林', records: /林|小满|13800010001/ },
  newbie: { name: '柚', records: /柚|13900010005/ },
}
export type Walker = keyof typeof walkers
export const memberOf = (walker: Walker) => accountNamed(walker)

/** Gives both what they need to buy anything. */
export async function equip(): Promise<void> {
  for (const account in walkers) await control('memberaccount/adjust', { account, account_type: 'point', amount: 100_000 })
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

/** Does to the shop what testers can. */
export const control = async <Result = unknown>(name: string, fields: Fields = {}) => controls.get(name)!.run(await formOf('POST', fields)) as Result
export const glance = <Result>(name: string) => glances.get(name)!.read() as Result

/** The bill that an answer names, if it does. */
export function billIn(data: unknown): Bill | undefined {
  const serial = typeof data === 'string' ? data : Object(data).out_trade_no
  try {
    return typeof serial === 'string' && serial ? billWith(serial) : undefined
  } catch {
    return undefined
  }
}

/** The terms on which a checkout has made the order that a bill is for. */
export function purchaseOf({ kind, subject, member_id }: Bill): Purchase | undefined {
  const member = accountWith(member_id)
  if (kind === 'order') return allOrders().find(({ order_id }) => order_id === subject)?.purchase
  if (kind === 'pointexchange') return exchangesOf(member).find(({ order_id }) => order_id === subject)?.purchase
  return kind === 'presale' ? presaleOrdersOf(member).find(({ id }) => id === subject)?.purchase : undefined
}

const CLOSED = -1
/** The shop closes an order that nobody pays for in time. */
export const isClosed = ({ kind, subject }: Bill) =>
  kind === 'order' && allOrders().find(({ order_id }) => order_id === subject)?.order_status === CLOSED

export const newestOrderOf = ({ member_id }: Account) => allOrders().findLast(order => order.member_id === member_id)

/** Whatever has changed the balances of those who walk. */
export const balanceEntries = () => Object.keys(walkers).flatMap(account => entriesOf(accountNamed(account), ['balance', 'balance_money']))

/** The points that an exchange has cost. */
export const pointsFor = ({ subject, member_id }: Bill) => -entriesOf({ member_id }, ['point'])
  .find(({ from_type, type_tag }) => from_type === 'pointexchange' && type_tag === subject)!.account_data
