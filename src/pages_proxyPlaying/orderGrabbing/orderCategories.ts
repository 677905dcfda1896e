/** The games by which the hall's orders can be filtered. */
import type { OrderCategory } from '@/types/escortOrder'

type Fields = Record<string, unknown>
const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null

const envelope = ['code', 'message', 'timestamp', 'refreshtoken']

/** Reads the games from a reply: a list or a record by ids, bare or within an envelope of their own. Undefined for a refusal. */
export function categoriesIn(reply: unknown): OrderCategory[] | undefined {
  if (!isRecord(reply)) return undefined
  const bare = !('code' in reply) && !('data' in reply)
  const held = bare ? reply : reply.code === 0 ? reply.data ?? [] : undefined
  if (!isRecord(held)) return undefined
  const entries = Array.isArray(held) ? held : Object.entries(held).filter(([key]) => !envelope.includes(key)).map(([, entry]) => entry)
  return entries.filter(entry => isRecord(entry) && entry.category_name) as OrderCategory[]
}

export const orderCount = ({ num }: { num: unknown }) => Number(num) || 0

export const withAll = (categories: OrderCategory[]): OrderCategory[] => [
  { category_id: '', category_name: '全部', num: categories.reduce((sum, category) => sum + orderCount(category), 0) },
  ...categories,
]
