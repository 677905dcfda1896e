import type { Sheet } from '../sheet'

/** The colours of one thing. */
export interface Tone {
  main: string
  second: string
  dark: string
  pale: string
}

/**
 * Draws a thing between -80 and 80 both ways; it stands on the ground at 80.
 * The words of the picture's name may say more about it.
 */
export type Motif = (sheet: Sheet, tone: Tone, words: readonly string[]) => string
