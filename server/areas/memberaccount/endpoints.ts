import type { SourceTypes } from '@/types/account'
import { timeText, today } from '../../desk/clock'
import { moneyText } from '../../desk/money'
import { pageOf } from '../../desk/paging'
import { shop } from '../../desk/shop'
import { entriesOf, heldBy, sources, sourcesOf, spendableBy, sumOf, type AccountType, type Entry } from './ledger'

const isMoney = (account: AccountType) => account.startsWith('balance')
const amountOf = ({ account_type, account_data }: Entry) => isMoney(account_type) ? moneyText(account_data) : account_data

const accountsIn = (text: string) => (text || 'balance,balance_money').split(',') as AccountType[]

shop.forMember('/api/memberaccount/info', (form, member) => Object.fromEntries(accountsIn(form.text('account_type')).map(account =>
  [account, isMoney(account) ? moneyText(heldBy(member, account)) : heldBy(member, account)])))

shop.forMember('/api/memberaccount/usablebalance', (_, member) =>
  ({ usable_balance: moneyText(spendableBy(member)) }))

const typesOf = (account: AccountType): SourceTypes =>
  Object.fromEntries(sourcesOf(account).map(kind => [kind, { type_name: sources[kind] }]))

shop.forAnyone('/api/memberaccount/fromType', () => ({ balance: typesOf('balance'), balance_money: typesOf('balance_money'), point: typesOf('point') }))

shop.forMember('/api/memberaccount/page', (form, member) => {
  const [kind, month, related] = [form.text('from_type'), form.text('date'), form.number('related_id')]
  const found = entriesOf(member, accountsIn(form.text('account_type'))).filter(entry =>
    (['', '0'].includes(kind) || entry.from_type === kind)
    && timeText(entry.create_time).startsWith(month)
    && (!related || entry.related_id === related))
  const { list, count } = pageOf(found.reverse().sort((one, other) => other.create_time - one.create_time), form)
  return {
    count,
    list: list.map(entry => ({
      type_name: sources[entry.from_type], remark: entry.remark, create_time: entry.create_time, account_data: amountOf(entry),
      from_type: entry.from_type, type_tag: entry.type_tag ?? '',
    })),
  }
})

shop.forMember('/api/memberaccount/point', (_, member) => {
  const entries = entriesOf(member, ['point'])
  const earned = entries.filter(({ account_data }) => account_data > 0)
  return {
    point: sumOf(entries),
    point_all: sumOf(earned),
    point_use: sumOf(earned) - sumOf(entries),
    point_today: sumOf(earned.filter(({ create_time }) => create_time >= today())),
  }
})

shop.forMember('/api/memberaccount/sum', (form, member) =>
  sumOf(entriesOf(member, [form.text('account_type') as AccountType]).filter(({ from_type }) => from_type === form.text('from_type'))))
