/** Money is counted and compared in whole cents; the shop writes it as decimal text. */
export function toCents(amount: string | number | null | undefined): number {
  const [, sign, whole = '', part = ''] = /^\s*([-+]?)(\d*)(?:\.(\d*))?/.exec(String(amount ?? '')) ?? []
  const tenths = `${part}000`
  const cents = Number(whole || 0) * 100 + Number(tenths.slice(0, 2)) + (Number(tenths[2]) >= 5 ? 1 : 0)
  return sign === '-' ? -cents || 0 : cents
}

export const fromCents = (cents: number) => (cents / 100).toFixed(2)

/** Two decimals for whatever begins with a number; anything else stands as it is. @public */
export function moneyFormat<Value>(value: Value): string | Value {
  const amount = Number.parseFloat(String(value))
  return Number.isNaN(amount) ? value : amount.toFixed(2)
}

/** A percentage of an amount; half a cent is rounded up. */
export const percentOf = (cents: number, rate: string | number | undefined) => Math.round(Number((cents * (Number(rate) || 0) / 100).toFixed(6)))

/** Reads an amount that a member has typed or taken over; 0 if it isn't a plain number with two decimals at most. */
export const plainCents = (amount: string | number) => /^\d+(\.\d{0,2})?$/.test(String(amount).trim()) ? toCents(amount) : 0
