import type { Category } from '@/types/category'
import { shop } from '../../desk/shop'
import { games } from './games'

const cut = (tree: Category[], levels: number): Category[] => tree.map(({ child_list, ...category }) =>
  ({ ...category, ...levels > 1 && child_list && { child_list: cut(child_list, levels - 1) } }))

shop.forAnyone('/api/goodscategory/tree', form => cut(games, form.number('level') || 3))
