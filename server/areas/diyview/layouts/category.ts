/** The category page, where members look for companions. */
import type { DiyCategoryEntry, DiyData } from '@/types/diy'

export const categoryPage = (entry: Partial<DiyCategoryEntry> = {}): DiyData => ({
  global: { title: '找游伴' },
  value: [{ componentName: 'GoodsCategory', template: 4, goodsLevel: 2, loadType: 'part', level: 2, quickBuy: 0, sortWay: 'default', ...entry } as DiyCategoryEntry],
})
