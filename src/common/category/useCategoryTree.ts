import type { Category } from '@/types/category'
import { askTwice, sendRequest } from '../request'
import { useRecord } from '../useRecord'

/** The games, and so many levels of what is below them. */
export function useCategoryTree(level: 1 | 2 | 3) {
  const request = () => sendRequest({ url: '/api/goodscategory/tree', data: { level }, async: false, quiet: true })
  const tree = useRecord<Category[]>(() => askTwice(request), () => {})
  void tree.load()
  return tree
}
