import { randomInt } from 'node:crypto'

/** A code that nobody can guess. */
export const digits = (count: number) => Array.from({ length: count }, () => randomInt(10)).join('')
