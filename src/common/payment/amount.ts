import type { PayInfo } from '@/types/payment'
import { toCents } from '../values/cents'

/** The whole amount of a bill in cents, with what the balance pays. */
export const amountOf = ({ pay_money, balance, balance_money }: PayInfo) => toCents(pay_money) + toCents(balance) + toCents(balance_money)

/** Whether a bill asks for as many cents as the member has read. A bill that is paid asks for nothing. */
export const isAsRead = ({ pay_money, pay_status }: PayInfo, read: number) => Boolean(Number(pay_status)) || toCents(pay_money) === read
