/** Checks the members' ledgers: nothing has moved money twice, and nobody owes the shop anything. */
import { glance } from '../../desk/controls'
import { allMembers, type Account } from '../member/members'
import { allOrders } from '../order/book'
import { IN_VAIN } from '../pay/platform'
import { accounts, entriesOf, heldBy, sumOf, type AccountType, type Entry } from './ledger'

const accountTypes = Object.keys(accounts) as AccountType[]

const causeOf = ({ account_type, account_data, from_type, type_tag, remark }: Entry) =>
  [account_type, Math.sign(account_data), from_type, type_tag, remark].join()

function contradictions(member: Account): string[] {
  const entries = entriesOf(member, accountTypes)
  // Refunds are checked by their sum, because several lines of an order may look alike.
  const refunds = entries.filter(({ from_type, account_type, remark }) =>
    from_type === 'refund' && account_type === 'balance' && !remark.endsWith(IN_VAIN))
  const causes = entries.filter(({ from_type, type_tag }) => type_tag && from_type !== 'refund').map(causeOf)
  return [
    ...heldBy(member, 'balance') < 0 ? [`${member.username} has less than nothing`] : [],
    ...causes.filter((cause, i) => causes.indexOf(cause) !== i).map(cause => `${member.username}: twice ${cause}`),
    ...allOrders().filter(order => sumOf(refunds.filter(({ type_tag }) => type_tag === order.order_id)) > order.pay_money)
      .map(({ order_id }) => `${member.username} got back more than they paid for ${order_id}`),
  ]
}

glance('memberaccount/audit', 'Faults in the members\' ledgers; empty if all is well.', () => allMembers().flatMap(contradictions))
