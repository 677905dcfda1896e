import type { MoneyText } from '@/types/member'

/** Whole cents as they travel: 1250 is "12.50". */
export const moneyText = (cents: number): MoneyText => (cents / 100).toFixed(2)

/** So many per cent of an amount, halves of a cent up. */
export const percentOf = (cents: number, rate: number) => Math.round(Number((cents * rate / 100).toFixed(6)))

/** Shares something over parts by their weights; what is rounded off one goes to the next. Without any weight the last one has it all. */
export function sharesOf(whole: number, weights: number[]): number[] {
  const all = weights.reduce((sum, weight) => sum + weight, 0)
  let [weighed, given] = [0, 0]
  return weights.map((weight, place) => {
    weighed += weight
    const share = (all ? Math.round(whole * weighed / all) : place === weights.length - 1 ? whole : 0) - given
    given += share
    return share
  })
}
