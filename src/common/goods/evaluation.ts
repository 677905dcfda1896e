import type { Evaluation } from '@/types/goods'

/** The name under an evaluation. Of an anonymous one only the first and the last letter are shown. */
export function evaluatorName({ member_name, is_anonymous }: Pick<Evaluation, 'member_name' | 'is_anonymous'>): string {
  if (is_anonymous !== 1) return member_name
  const letters = [...member_name]
  if (letters.length < 2) return '*****'
  return letters.length === 2 ? `****${letters[1]}` : `${letters[0]}***${letters.at(-1)}`
}
