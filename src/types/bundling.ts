/** Packages: a set of goods, one of each, for a fixed price. */
import type { MoneyText } from './member'

export interface Bundling {
  bl_id: number
  bl_name: string
  bl_price: MoneyText
  bundling_goods?: PackagedGoods[] | null
}

export interface PackagedGoods {
  goods_id: number
  sku_id: number
  sku_name: string
  sku_image: string
  /** The price of one piece alone. */
  price: MoneyText
  stock: number
  unit: string
}

export interface BundlingEndpoints {
  /** The packages on sale that contain this SKU. */
  '/bundling/api/bundling/lists': { asked: { sku_id: number }, answer: Bundling[] }
  '/bundling/api/bundling/detail': { asked: { bl_id: number }, answer: Bundling }
}
