import { useLateChanges } from '../order/outcome'
import { useRepetition } from '../useRepetition'

const AGAIN = 25_000

/**
 * For pages of escorts that show orders, or what they have earned: an order that its buyer calls off, or another escort takes,
 * doesn't stay on the screen as it was. Not every shop writes to the escort then, so `load` also runs by the clock while he looks.
 */
export function useOrderChanges(load: () => unknown): void {
  useLateChanges(load)
  useRepetition(load, AGAIN)
}
