/** The brands that the shop sells. */
import type { GoodsBrandItem } from '@/types/goods'

export const brands: (GoodsBrandItem & { goods: number[] })[] = ([
  ['夜航', 'yehang', [101, 109]], ['云阶', 'yunjie', [102, 106]], ['疾羽', 'jiyu', [105, 107]], ['山川', 'shanchuan', [111, 110]],
  ['口袋星球', 'koudai', [108, 134]], ['晚安熊', 'wananxiong', [103, 131]], ['游伴俱乐部', 'youban', [141, 143, 144, 151]], ['山野坚果铺', 'jianguo', [104, 123, 125]],
] as [string, string, number[]][]).map(([brand_name, picture, goods], index) =>
  ({ brand_id: index + 1, brand_name, image_url: `upload/brand/${picture}-400x300.png`, goods }))
