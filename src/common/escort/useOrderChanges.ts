import { useLateChanges } from '../order/outcome'
import { useRepetition } from '../useRepetition'

const AGAIN = 25_000

/**
 * Renews the orders or earnings on an escort's page when a buyer calls an order off, or another escort takes it.
 * Not every shop writes to the escort then, so `load` also runs by the clock while the escort sees the page.
 */
export function useOrderChanges(load: () => unknown): void {
  useLateChanges(load)
  useRepetition(load, AGAIN)
}
