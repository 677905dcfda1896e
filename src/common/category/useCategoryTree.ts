import type { Category } from '@/types/category'
import { ask, asList } from '../ask'
import { useRecord } from '../useRecord'

/** The games, and so many levels of what is below them. */
export function useCategoryTree(level: 1 | 2 | 3) {
  const tree = useRecord<Category[]>(() => ask('/api/goodscategory/tree', { level }, 'twice').then(asList), () => {})
  void tree.load()
  return tree
}
