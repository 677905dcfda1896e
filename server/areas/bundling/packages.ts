/** Several goods for one price. */
import type { Bundling } from '@/types/goods'
import { imageOf, nameOf, wareById } from '../goods/catalogue'
import { stockOf } from '../goods/selling'
import { moneyText } from '../../desk/money'

const packages = [
  { bl_id: 1, bl_name: '开黑三件套', cents: 289_00, skus: [1011, 1051, 1061] },
  { bl_id: 2, bl_name: '耳机和麦克风，主播同款', cents: 318_00, skus: [1011, 1091] },
  { bl_id: 3, bl_name: '晚安礼物', cents: 139_00, skus: [1031, 1531, 1521] },
]

/** Those that hold a SKU and can be had. */
export const packagesWith = (skuId: number): Bundling[] => packages
  .map(({ skus, ...kept }) => ({ ...kept, wares: skus.map(id => wareById(id)!) }))
  .filter(({ wares }) => wares.some(({ sku }) => sku.sku_id === skuId) && wares.every(ware => ware.goods.on_sale && stockOf(ware) > 0))
  .map(({ bl_id, bl_name, cents, wares }) => ({
    bl_id, bl_name, bl_price: moneyText(cents),
    bundling_goods: wares.map(ware =>
      ({ sku_id: ware.sku.sku_id, sku_name: nameOf(ware), sku_image: imageOf(ware), price: moneyText(ware.sku.cents) })),
  }))
