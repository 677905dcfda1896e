/** Withdrawals of commission, to a member's balance or account. */
import type { FenxiaoWithdraw, FenxiaoWithdrawRules } from '@/types/fenxiao'
import { newId, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { moneyText, percentOf } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { accountNamed, ownOf, type Account } from '../member/members'
import { transferTypes } from '../memberbankaccount/accounts'
import { changeAccount } from '../memberaccount/ledger'
import { distributorOf } from './distributors'

/** Limits in cents, and the fee in per cent. */
const terms = { least: 1_00, most: 2000_00, rate: 1 }
export const rules: FenxiaoWithdrawRules = { withdraw: moneyText(terms.least), max: moneyText(terms.most), withdraw_rate: String(terms.rate) }

export const commissionTransfers: Record<string, string> = { ...transferTypes, balance: '余额' }
const names = { 1: '待审核', 2: '待转账', 3: '已转账', [-1]: '已拒绝' }

interface Withdrawal extends Pick<FenxiaoWithdraw, 'id' | 'status' | 'transfer_type' | 'bank_name' | 'account_number' | 'refuse_reason' | 'create_time' | 'audit_time' | 'payment_time'> {
  member_id: number
  cents: number
}

const desk = remember(() => ({ withdrawals: [] as Withdrawal[] }))

export const withdrawalsOf = (member: Account) => ownOf(member, desk.withdrawals).reverse()

/** Cents that are on their way, or have arrived. */
export const sumOf = (member: Account, ...statuses: Withdrawal['status'][]) =>
  withdrawalsOf(member).filter(({ status }) => statuses.includes(status)).reduce((sum, { cents }) => sum + cents, 0)

const move = ({ id, member_id, transfer_type }: Withdrawal, account_data: number, remark = `提现到${commissionTransfers[transfer_type]}`) =>
  changeAccount({ member_id, account_type: 'commission', account_data, from_type: 'withdraw', remark, type_tag: id })

export function apply(member: Account, cents: number, to: Pick<Withdrawal, 'transfer_type' | 'bank_name' | 'account_number'>): number {
  const distributor = distributorOf(member) ?? refuse('您还不是分销商')
  if (distributor.frozen) refuse('当前分销商已冻结')
  if (!commissionTransfers[to.transfer_type]) refuse('请选择提现方式')
  if (!(cents >= terms.least)) refuse(`单笔最低提现${moneyText(terms.least)}元`)
  if (cents > terms.most) refuse(`单笔最高提现${moneyText(terms.most)}元`)
  const isBalance = to.transfer_type === 'balance'
  const withdrawal: Withdrawal = {
    ...to, ...isBalance && { bank_name: '余额', account_number: '' }, id: newId(), member_id: member.member_id, cents, status: 1, refuse_reason: '',
    create_time: now(), audit_time: 0, payment_time: 0,
  }
  move(withdrawal, -cents)
  desk.withdrawals.push(withdrawal)
  return withdrawal.id
}

export const recordOf = ({ member_id: _, cents, ...known }: Withdrawal): FenxiaoWithdraw => ({
  ...known, withdraw_no: `YJ${known.id}`, money: moneyText(cents), status_name: names[known.status],
  transfer_name: commissionTransfers[known.transfer_type] ?? '', withdraw_rate_money: moneyText(percentOf(cents, terms.rate)),
})

control('fenxiao/withdrawal', 'The shop approves, refuses or pays out a distributor\'s newest open withdrawal.', {
  account: 'user', decision: ['approve', 'pay', 'refuse'], reason: '收款账户信息有误',
}, ({ account, decision, reason }) => {
  const withdrawal = withdrawalsOf(accountNamed(account)).find(({ status }) => status === 1 || status === 2) ?? refuse('No withdrawal is open.')
  const { cents, member_id, id } = withdrawal
  withdrawal.audit_time ||= now()
  if (decision === 'approve') withdrawal.status = 2
  else if (decision === 'refuse') {
    Object.assign(withdrawal, { status: -1, refuse_reason: reason })
    move(withdrawal, cents, '提现退回')
  } else {
    Object.assign(withdrawal, { status: 3, payment_time: now() })
    if (withdrawal.transfer_type !== 'balance') return
    const account_data = cents - percentOf(cents, terms.rate)
    changeAccount({ member_id, account_type: 'balance', account_data, from_type: 'fenxiao', remark: '佣金提现到余额', type_tag: id })
  }
})
