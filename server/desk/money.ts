import type { MoneyText } from '@/types/member'

/** Whole cents as replies write them: 1250 is "12.50". */
export const moneyText = (cents: number): MoneyText => (cents / 100).toFixed(2)

/** `rate` per cent of an amount. Half a cent is rounded up. */
export const percentOf = (cents: number, rate: number) => Math.round(Number((cents * rate / 100).toFixed(6)))

/**
 * Splits a whole number into shares by weight. The shares always add up to `whole`: what rounding takes from one goes to the next.
 * If all weights are 0, the last one gets everything.
 */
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
