/** What the shop sells, and how much of it is left. */
import { now } from '../../desk/clock'
import { control, glance } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { demoGoods } from './demoGoods'
import type { Goods, Sku } from './listing'

const catalogue = remember(() => ({ goods: demoGoods() }))

/** One SKU with the goods that it belongs to. */
export interface Ware {
  goods: Goods
  sku: Sku
}

export const goodsById = (id: number) => catalogue.goods.find(({ goods_id }) => goods_id === id)

export const goodsOnSale = () => catalogue.goods.filter(({ on_sale }) => on_sale)

export function wareById(id: number): Ware | undefined {
  for (const goods of catalogue.goods) {
    const sku = goods.skus.find(({ sku_id }) => sku_id === id)
    if (sku) return { goods, sku }
  }
}

/** The SKU that a goods shows first: one that there is, if any. */
export const firstWare = (goods: Goods): Ware => ({ goods, sku: goods.skus.find(({ stock }) => stock > 0) ?? goods.skus[0]! })

export const waresOf = (goods: Goods): Ware[] => goods.skus.map(sku => ({ goods, sku }))

export const isDiscounted = ({ discount }: Goods) => discount.until > now()

export const nameOf = ({ goods, sku }: Ware) => [goods.goods_name, ...sku.values].join(' ')

/** Its own picture, else the main one of the goods. */
export const imageOf = ({ goods, sku }: Ware) =>
  goods.specs.map(({ values }, group) => values.find(({ name }) => name === sku.values[group])?.image).find(Boolean) ?? goods.images[0] ?? ''

const goodsNumbered = (id: number) => goodsById(id) ?? refuse(`There is no goods ${id}.`)

glance('goods', 'All goods with what is left of each SKU.', () => catalogue.goods.map(({ goods_id, goods_name, on_sale, sale_num, clicks, skus }) =>
  ({ goods_id, goods_name, on_sale, sale_num, clicks, stock: Object.fromEntries(skus.map(({ sku_id, stock }) => [sku_id, stock])) })))

control('goods/stock', 'Sets how much is left of a goods: of one of its SKUs, or of each.', { goods_id: 101, sku_id: 0, stock: 0 }, ({ goods_id, sku_id, stock }) => {
  const skus = goodsNumbered(goods_id).skus.filter(sku => !sku_id || sku.sku_id === sku_id)
  if (!skus.length) refuse(`Goods ${goods_id} has no SKU ${sku_id}.`)
  for (const sku of skus) sku.stock = stock
})

control('goods/shelf', 'Takes a goods off the shelf, or puts it back.', { goods_id: 101, shelf: ['off', 'on'] }, ({ goods_id, shelf }) => {
  goodsNumbered(goods_id).on_sale = shelf === 'on'
})

control('goods/discount', 'Sells a goods at a percentage of its price for some minutes; 0 ends its discount now.', { goods_id: 102, percent: 80, minutes: 0 },
  ({ goods_id, percent, minutes }) => {
    goodsNumbered(goods_id).discount = { percent, until: now() + minutes * 60 }
  })
