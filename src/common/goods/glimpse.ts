import type { CSSProperties } from 'vue'
import type { GoodsListItem } from '@/types/goods'
import { img } from '../images'

type Glimpse = Pick<GoodsListItem, 'goods_id' | 'goods_name' | 'goods_image'>

/** The list's data on the goods that was tapped last. Its page shows them until the rest has loaded. */
let last: Glimpse | undefined

export const keepGlimpse = (goods: Glimpse) => void (last = goods)
export const glimpseOf = (goods_id: number) => last?.goods_id === goods_id ? last : undefined

/** The list's small picture lies below the large one until that has come. */
export const smallPictureBelow = (path: string): CSSProperties =>
  ({ background: `center / contain no-repeat url(${JSON.stringify(img(path, { size: 'mid' }))})` })
