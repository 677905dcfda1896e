/** The pages that show one goods, each a row: what it asks the shop for, and what it says of itself. All else is `useGoodsDetail`'s. */
import type { Answer, Asked, Path } from '@/types/endpoints'
import type { ActivityFields, GoodsReply } from '@/types/goods'
import type { Query } from '../page/navigation'
import type { Route } from '../page/pageTable'
import type { readLink } from '../page/scene'
import type { GoodsSkuDetail } from './record'

type DetailPath = { [P in Path]: 'goods_sku_detail' extends keyof Answer<P> ? P : never }[Path]
type Link = ReturnType<typeof readLink>

export interface DetailKind {
  /** Asks for the goods that the page's address names, in the SKU that was looked at last. */
  request: (link: Link, skuId: number) => { [P in DetailPath]: { url: P, data: Asked<P> } }[DetailPath]
  /** What the page itself knows of the goods; it goes before what the shop says. */
  complete?: (record: GoodsReply & ActivityFields, link: Link) => object | undefined | Promise<object | undefined>
  /** The page that sells it instead. */
  soldOn?: (goods: GoodsSkuDetail, skuId: number) => [route: Route, query: Query] | undefined
  /** Why it can no longer be had here: the member reads so and comes to the ordinary page of the goods. */
  ended?: (goods: GoodsSkuDetail, now: number) => string | undefined
  /** What one costs here, in cents, where it isn't the ordinary price. */
  price?: (goods: GoodsSkuDetail) => number
  /** The parameters with which a share opens this page. */
  shareQuery: (goods: GoodsSkuDetail, skuId: number) => Query
  posterApi: Extract<Path, `${string}/poster`>
  /** Those of the code on a poster, where they aren't the same. */
  posterParams?: (goods: GoodsSkuDetail) => Query
  /** What a talk with the shop is about, beside the SKU. */
  chatTopic?: (goods: GoodsSkuDetail) => { type: string, type_id: number } | undefined
}

export const detailKinds = {
  goods: {
    request: (link, sku_id) => ({ url: '/api/goodssku/detail', data: { sku_id, goods_id: link.id('goods_id') } }),
    soldOn: ({ promotion_type, presale_id }, sku_id) =>
      promotion_type === 'presale' && presale_id ? ['/pages_promotion/presale/detail', { id: presale_id, sku_id }] : undefined,
    shareQuery: ({ goods_id }) => ({ goods_id }),
    posterApi: '/api/goods/poster',
    chatTopic: ({ goods_promotion }) => {
      const type_id = goods_promotion?.[0]?.discount_id
      return type_id ? { type: 'discount', type_id } : undefined
    },
  },
} satisfies Record<string, DetailKind>
