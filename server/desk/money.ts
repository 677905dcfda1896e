import type { MoneyText } from '@/types/member'

/** Whole cents as they travel: 1250 is "12.50". */
export const moneyText = (cents: number): MoneyText => (cents / 100).toFixed(2)
