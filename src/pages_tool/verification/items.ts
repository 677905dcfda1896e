import { fromCents, toCents } from '@/common/values/cents'
import { yuan } from '@/common/values/yuan'
import type { VerifyItem } from '@/types/verify'

/** Some prices come as what is taken off. */
const centsOf = ({ price }: VerifyItem) => Math.abs(toCents(price))

export const totalOf = (item: VerifyItem) => yuan(centsOf(item) * Number(item.num))

/** As orders draw their goods. */
export const lineOf = (item: VerifyItem) =>
  ({ goods_id: 0, sku_image: item.img, sku_name: item.name, sku_spec_format: '', price: fromCents(centsOf(item)), num: item.num })
