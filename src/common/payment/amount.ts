import type { PayInfo } from '@/types/payment'
import { toCents } from '../values/cents'

/** All that a bill comes to, in cents, whoever has paid which part. */
export const amountOf = ({ pay_money, balance, balance_money }: PayInfo) => toCents(pay_money) + toCents(balance) + toCents(balance_money)
