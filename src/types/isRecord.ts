/** Tells a record from everything else that may come from outside, lists too. */
export const isRecord = (value: unknown): value is object => typeof value === 'object' && value !== null && !Array.isArray(value)
