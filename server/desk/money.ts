import type { MoneyText } from '@/types/member'

/** Whole cents as they travel: 1250 is "12.50". */
export const moneyText = (cents: number): MoneyText => (cents / 100).toFixed(2)

/** So many per cent of an amount, halves of a cent up. */
export const percentOf = (cents: number, rate: number) => Math.round(Number((cents * rate / 100).toFixed(6)))
