import type { Category } from '@/types/category'
import { sendRequest } from '../request'
import { useRecord } from '../useRecord'

/** The games, and so many levels of what is below them. */
export function useCategoryTree(level: 1 | 2 | 3) {
  const tree = useRecord<Category[]>(() => sendRequest({ url: '/api/goodscategory/tree', data: { level }, async: false, quiet: true }), () => {})
  void tree.load()
  return tree
}
