/** Withdrawals of cash: the accounts they go to, the applications, and their results. */
import type { PageFields } from './api'
import type { Flag, MoneyText, Word } from './member'

/** "alipay" accounts may be on record, but nobody can choose them. */
export type WithdrawType = 'bank' | 'wechatpay' | 'alipay'

export interface BankAccount {
  id: number
  realname: string
  mobile: string
  withdraw_type: WithdrawType | ''
  /** Empty for "wechatpay". */
  bank_account: string
  /** For "bank" only. */
  branch_bank_name: string
  is_default: Flag
  withdraw_type_name?: string
}

/** Ways to have money paid out: names by key, in the shop's order. "balance" is the member's balance in the shop. */
export type TransferTypes = Partial<Record<WithdrawType | 'balance', Word>>

export interface WithdrawTerms {
  is_use: Flag
  min: MoneyText
  /** The most of a single withdrawal; 0 or less for no limit. */
  max: MoneyText
  /** Fee in per cent. */
  rate: string
}

interface WithdrawInfo {
  config?: WithdrawTerms
  member_info?: { balance_money: MoneyText, balance_withdraw: MoneyText, balance_withdraw_apply: MoneyText }
}

/** 0 waits for its audit, 1 for the transfer, 3 is being transferred, 2 has arrived; -1 was refused, -2 failed on its way. */
export type WithdrawStatus = 0 | 1 | 2 | 3 | -1 | -2

export interface MemberWithdraw {
  id: number
  withdraw_no: string
  apply_money: MoneyText
  service_money: MoneyText
  transfer_type_name: string
  /** Empty when it goes to the member's platform account. */
  bank_name: string
  account_number: string
  status: WithdrawStatus
  status_name: string
  /** Seconds; 0 before it happens. */
  apply_time: number
  audit_time: number
  payment_time: number
  refuse_reason?: string
  fail_reason?: string
}

type AccountFields = Omit<BankAccount, 'id' | 'is_default' | 'withdraw_type_name'>

export interface WithdrawalEndpoints {
  '/api/memberwithdraw/transferType': { answer: TransferTypes }
  '/api/memberbankaccount/page': { asked: PageFields, answer: { list: BankAccount[], count?: number } }
  '/api/memberbankaccount/info': { asked: { id: number }, answer: BankAccount }
  '/api/memberbankaccount/defaultinfo': { answer: BankAccount | null }
  '/api/memberbankaccount/add': { asked: AccountFields, answer: number }
  '/api/memberbankaccount/edit': { asked: AccountFields & { id: number }, answer: number }
  '/api/memberbankaccount/setdefault': { asked: { id: number }, answer: number }
  '/api/memberbankaccount/delete': { asked: { id: number }, answer: null }
  '/api/memberwithdraw/info': { answer: WithdrawInfo }
  /** Refused with -10087 while last month's tax is due: `data` is then the serial by which it is paid. */
  '/api/memberwithdraw/apply': {
    asked: { apply_money: string, transfer_type: string, realname: string, mobile: string, bank_name: string, account_number: string, applet_type: 0 }
    answer: number | string
  }
  '/api/memberwithdraw/page': { asked: PageFields, answer: { list: MemberWithdraw[], count?: number } }
  '/api/memberwithdraw/detail': { asked: { id: number }, answer: MemberWithdraw }
  /** The shop's merchant number on the phone's platform, and the way in which it pays out there. */
  '/wechatpay/api/transfer/getWithdrawConfig': { answer: { mch_id: string, transfer_type: WithdrawType } }
  /** Pays an approved withdrawal out to the member's platform account. */
  '/wechatpay/api/transfer/transfer': { asked: { transfer_type: string, id: number }, answer: null }
}
