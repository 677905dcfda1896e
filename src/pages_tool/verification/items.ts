import { fromCents, toCents } from '@/common/values/cents'
import { yuan } from '@/common/values/yuan'
import type { VerifyItem } from '@/types/verify'

/** The shop sends some prices as negative numbers. */
const centsOf = ({ price }: VerifyItem) => Math.abs(toCents(price))

export const totalOf = (item: VerifyItem) => yuan(centsOf(item) * item.num)

/** The fields of an order's goods, so that `BoughtGoods` can draw the item. */
export const lineOf = (item: VerifyItem) =>
  ({ goods_id: 0, sku_image: item.img, sku_name: item.name, sku_spec_format: '', price: fromCents(centsOf(item)), num: item.num })
