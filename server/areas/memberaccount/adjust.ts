/** Sets a member's account to an amount, as the shop's operator does by hand. */
import { control } from '../../desk/controls'
import { changeAccount, heldBy, type AccountType } from './ledger'
import { accountNamed, type Account } from '../member/members'

export function adjustAccount(member: Account, account_type: AccountType, wanted: number) {
  const account_data = wanted - heldBy(member, account_type)
  changeAccount({ member_id: member.member_id, account_type, account_data, from_type: 'adjust', remark: '' })
}

control('memberaccount/adjust', 'Sets how much stored value (balance) or cash (balance_money) a member has, in yuan, or how many points or growth.', {
  account: 'user', account_type: ['balance', 'balance_money', 'point', 'growth'], amount: 100,
}, ({ account, account_type, amount }) =>
  adjustAccount(accountNamed(account), account_type, Math.round(account_type.startsWith('balance') ? amount * 100 : amount)))
