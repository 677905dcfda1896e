/** Withdrawals of members' cash. An application takes the money from the account; if it is refused or fails, the money comes back once. */
import type { MemberWithdraw, WithdrawStatus, WithdrawType } from '@/types/withdrawal'
import { newId, now, someTime, today } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { moneyText, percentOf } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { accountNamed, ownOf, type Account } from '../member/members'
import { changeAccount } from '../memberaccount/ledger'
import { transferTypes } from '../memberbankaccount/accounts'
import { billKind, serialOf } from '../pay/bills'

/** Limits in cents, and the fee in per cent. */
export const terms = remember(() => ({ min: 1_00, max: 200_00, rate: 0.6 }))
const PER_DAY = 3
const TAX_DUE = -10087

const statusNames: Record<WithdrawStatus, string> = { 0: '待审核', 1: '待转账', 2: '已转账', 3: '转账中', [-1]: '已拒绝', [-2]: '转账失败' }

interface Withdrawal extends Pick<MemberWithdraw, 'id' | 'bank_name' | 'account_number' | 'apply_time' | 'audit_time' | 'payment_time'> {
  member_id: number
  transfer_type: WithdrawType
  cents: number
  /** The fee in per cent. */
  rate: number
  status: WithdrawStatus
  reason: string
}

const desk = remember(() => ({
  withdrawals: demoWithdrawals(),
  /** Tax that members owe for last month, in cents, by member. */
  taxes: new Map<number, { id: number, cents: number }>(),
}))

function demoWithdrawals(): Withdrawal[] {
  const done = { rate: terms.rate, status: 2 as const, reason: '', transfer_type: 'wechatpay' as const, bank_name: '', account_number: '微信零钱' }
  const at = (daysAgo: number) => {
    const apply_time = someTime(daysAgo)
    return { apply_time, audit_time: apply_time + 3600, payment_time: apply_time + 7200 }
  }
  return [
    { ...done, id: 1, member_id: 1001, cents: 30_00, ...at(5) },
    ...[20, 19].map((daysAgo, place) => ({ ...done, id: 2 + place, member_id: 1002, cents: 200_00, ...at(daysAgo) })),
  ]
}

export const withdrawalsOf = (member: Account) => ownOf(member, desk.withdrawals)
  .sort((one, other) => other.apply_time - one.apply_time || other.id - one.id)

/** A transfer that the member has accepted takes the platform some seconds. */
const statusOf = ({ status, payment_time }: Withdrawal): WithdrawStatus => status === 3 && payment_time <= now() ? 2 : status

export function recordOf(withdrawal: Withdrawal): MemberWithdraw {
  const { member_id: _, transfer_type, cents, rate, reason, ...known } = withdrawal
  const status = statusOf(withdrawal)
  return {
    ...known, status, status_name: statusNames[status], withdraw_no: `TX${known.id}`, apply_money: moneyText(cents), service_money: moneyText(percentOf(cents, rate)),
    transfer_type_name: transferTypes[transfer_type] ?? '', refuse_reason: status === -1 ? reason : '', fail_reason: status === -2 ? reason : '',
  }
}

const move = ({ member_id, id, transfer_type }: Withdrawal, account_data: number, remark = `提现到${transferTypes[transfer_type]}`) =>
  changeAccount({ member_id, account_type: 'balance_money', account_data, from_type: 'withdraw', remark, type_tag: id })

export function apply(member: Account, cents: number, to: Pick<Withdrawal, 'transfer_type' | 'bank_name' | 'account_number'>): number {
  const due = desk.taxes.get(member.member_id)
  if (due) {
    refuse('在线交税', TAX_DUE, serialOf(taxBill({ member_id: member.member_id, subject: due.id, cents: due.cents, pay_body: '上月税费' })))
  }
  if (!transferTypes[to.transfer_type]) refuse('请选择提现方式')
  if (cents < terms.min) refuse(`单笔最低提现${moneyText(terms.min)}元`)
  if (cents > terms.max) refuse(`单笔最高提现${moneyText(terms.max)}元`)
  if (withdrawalsOf(member).filter(({ apply_time }) => apply_time >= today()).length >= PER_DAY) refuse(`每日最多提现${PER_DAY}次，请明天再来`)
  const withdrawal: Withdrawal = {
    ...to, id: newId(), member_id: member.member_id, cents, rate: terms.rate, status: 0, reason: '', apply_time: now(), audit_time: 0, payment_time: 0,
  }
  move(withdrawal, -cents)
  desk.withdrawals.push(withdrawal)
  return withdrawal.id
}

const taxBill = billKind('tax', {
  isOpen: id => [...desk.taxes.values()].some(tax => tax.id === id),
  settled: ({ member_id }) => void desk.taxes.delete(member_id),
})

const TRANSFER_SECONDS = 2

/** Pays out an approved withdrawal that its member accepts. A second request changes nothing. */
export function acceptTransfer(withdrawal: Withdrawal) {
  if (withdrawal.status > 1) return
  if (withdrawal.status !== 1 || withdrawal.transfer_type !== 'wechatpay') refuse('该提现暂不能收款')
  Object.assign(withdrawal, { status: 3, payment_time: now() + TRANSFER_SECONDS })
}

control('withdrawal/decide', 'Decides on a member\'s newest withdrawal that is still open.', {
  account: 'escort', decision: ['approve', 'refuse', 'pay', 'fail'], reason: '收款账户信息有误',
}, ({ account, decision, reason }) => {
  const withdrawal = withdrawalsOf(accountNamed(account)).find(open => [0, 1, 3].includes(statusOf(open))) ?? refuse('No withdrawal is open.')
  withdrawal.audit_time ||= now()
  const changes = {
    approve: { status: 1 }, refuse: { status: -1, reason }, pay: { status: 2, payment_time: now() }, fail: { status: -2, reason },
  } satisfies Record<string, Partial<Withdrawal>>
  Object.assign(withdrawal, changes[decision])
  if (withdrawal.status < 0) move(withdrawal, withdrawal.cents, '提现退回')
  return recordOf(withdrawal)
})

control('withdrawal/tax', 'Lets a member owe tax for last month, in yuan. Until it is paid, the member can\'t withdraw.', { account: 'escort', amount: 12.5 },
  ({ account, amount }) => {
    desk.taxes.set(accountNamed(account).member_id, { id: newId(), cents: Math.round(amount * 100) })
  })

control('withdrawal/fee', 'Sets the shop\'s fee on withdrawals, in per cent.', { rate: 6 }, ({ rate }) => void (terms.rate = rate))

export const isTransferType = (text: string): text is WithdrawType => text in transferTypes
