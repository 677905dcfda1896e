import type { GoodsListItem } from '@/types/goods'

type Glimpse = Pick<GoodsListItem, 'goods_id' | 'goods_name' | 'goods_image'>

/** What a list told of the goods that was tapped last. Its page shows that until the rest has come. */
let last: Glimpse | undefined

export const keepGlimpse = (goods: Glimpse) => void (last = goods)
export const glimpseOf = (goods_id: number) => last?.goods_id === goods_id ? last : undefined
