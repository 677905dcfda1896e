import type { PayInfo } from '@/types/payment'
import { toCents } from '../values/cents'

/** The whole amount of a bill in cents, with what the balance pays. */
export const amountOf = ({ pay_money, balance, balance_money }: PayInfo) => toCents(pay_money) + toCents(balance) + toCents(balance_money)
