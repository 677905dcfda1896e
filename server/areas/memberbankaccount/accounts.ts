/** The accounts to which members withdraw their cash. */
import type { Asked } from '@/types/endpoints'
import type { BankAccount, TransferTypes, WithdrawType } from '@/types/withdrawal'
import { newId } from '../../desk/clock'
import type { Form } from '../../desk/form'
import { remember } from '../../desk/memory'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { ownOf, type Account } from '../member/members'

/**
 * The account as it is stored. The name of its type is left out because recordOf derives it for
 * each answer.
 */
interface KnownAccount extends Omit<BankAccount, 'withdraw_type_name'> {
  member_id: number
}

/**
 * Serves both as the answer for the client and as the list of types that readAccount accepts, so a
 * new key here can be used at once.
 */
export const transferTypes: TransferTypes = { bank: '银行卡', wechatpay: '微信零钱' }

const known = remember(() => ({
  accounts: [
    {
      id: 1, member_id: 1001, realname: '林小满', mobile: '13800010001', withdraw_type: 'wechatpay', bank_account: '', branch_bank_name: '', is_default: 1,
    },
    {
      id: 2, member_id: 1002, realname: '沈知意', mobile: '13800010002', withdraw_type: 'wechatpay', bank_account: '', branch_bank_name: '', is_default: 1,
    },
    {
      id: 3, member_id: 1002, realname: '沈知意', mobile: '13800010002', withdraw_type: 'bank', bank_account: '6222020200112233445',
      branch_bank_name: '中国工商银行杭州文三支行', is_default: 0,
    },
  ] as KnownAccount[],
}))

/**
 * The default account comes first, since 1 - 0 sorts it ahead. The elements must be the stored
 * records themselves, not copies: edit assigns to them, and delete finds them by identity.
 */
const accountsOf = (member: Account) => ownOf(member, known.accounts).sort((one, other) => other.is_default - one.is_default)

/**
 * Drops the member_id and adds the name of the type. A type without an entry in transferTypes is
 * shown as 支付宝.
 */
const recordOf = ({ member_id: _, ...account }: KnownAccount): BankAccount =>
  ({ ...account, withdraw_type_name: transferTypes[account.withdraw_type as WithdrawType] ?? '支付宝' })

/**
 * Sets the flag on one account and clears it on the member's others in a single pass, so two
 * defaults can't remain. Accounts of other members are skipped.
 */
function makeDefault({ id, member_id }: KnownAccount) {
  for (const account of known.accounts) {
    if (account.member_id === member_id) account.is_default = account.id === id ? 1 : 0
  }
}

/**
 * Checks the fields for both add and edit. It returns neither id, owner nor default flag, so a
 * form can't change those.
 */
function readAccount(form: Form<Asked<'/api/memberbankaccount/add'>>) {
  const withdraw_type = form.text('withdraw_type') as WithdrawType
  if (!transferTypes[withdraw_type]) refuse('不支持该账户类型')
  // The bank fields are blanked for any type but bank. An edit that turns a bank account into a
  // wechatpay one therefore clears the old number, too.
  const account = {
    realname: form.text('realname'), mobile: form.text('mobile'), withdraw_type,
    bank_account: withdraw_type === 'bank' ? form.text('bank_account') : '',
    branch_bank_name: withdraw_type === 'bank' ? form.text('branch_bank_name') : '',
  }
  // A bank account needs its number, but the name of the branch may stay empty.
  if (!account.realname || !account.mobile || (withdraw_type === 'bank' && !account.bank_account)) refuse('请填写完整的账户信息')
  return account
}

shop.forMember('/api/memberwithdraw/transferType', () => transferTypes)

shop.forMember('/api/memberbankaccount/page', (form, member) => pageOf(accountsOf(member).map(recordOf), form))
shop.forMember('/api/memberbankaccount/info', (form, member) => recordOf(form.pick('id', accountsOf(member))))
shop.forMember('/api/memberbankaccount/defaultinfo', (_, member) => {
  const account = accountsOf(member).find(({ is_default }) => is_default)
  return account ? recordOf(account) : null
})

shop.forMember('/api/memberbankaccount/add', (form, member) => {
  // The member's first account becomes the default; later ones start with 0. readAccount runs
  // before the push, so a refused form stores nothing.
  const account: KnownAccount = { id: newId(), member_id: member.member_id, is_default: accountsOf(member).length ? 0 : 1, ...readAccount(form) }
  known.accounts.push(account)
  return account.id
})

shop.forMember('/api/memberbankaccount/edit', (form, member) => {
  const account = form.pick('id', accountsOf(member))
  Object.assign(account, readAccount(form))
  return account.id
})

shop.forMember('/api/memberbankaccount/setdefault', (form, member) => {
  const account = form.pick('id', accountsOf(member))
  makeDefault(account)
  return account.id
})

shop.forMember('/api/memberbankaccount/delete', (form, member) => {
  const account = form.pick('id', accountsOf(member))
  // To delete the default account, a member must first make another one the default. A member's
  // only account, being the default, therefore stays.
  if (account.is_default) refuse('默认账户不能删除')
  known.accounts.splice(known.accounts.indexOf(account), 1)
})
