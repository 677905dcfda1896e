import type { Category } from '@/types/category'
import { ask, asList } from '../ask'
import { useRecord } from '../useRecord'

/** The shop's tree of categories, `level` levels deep. Its top level are the games. */
export function useCategoryTree(level: 1 | 2 | 3) {
  const tree = useRecord<Category[]>(() => ask('/api/goodscategory/tree', { level }, 'twice').then(asList), () => {})
  void tree.load()
  return tree
}
