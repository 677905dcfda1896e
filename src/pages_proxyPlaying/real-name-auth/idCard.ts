/** The number of a resident's identity card: 17 digits, then another digit or an "X". */

/** Removes characters that can't stand in their place in a card number. Used while the escort types. */
export function formatIdCard(text: string): string {
  const typed = text.toUpperCase()
  const digits = typed.slice(0, 17).replace(/\D/g, '')
  return digits + typed.slice(17, 18).replace(/[^\dX]/, '')
}

export const isIdCard = (text: string) => /^[1-9]\d{5}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dX]$/.test(text)
