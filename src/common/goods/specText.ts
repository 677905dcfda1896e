import type { SkuSpec } from '@/types/goods'
import { listOf } from '../values/json'

/** What was chosen of a goods, such as "黑色; 40 mm"; empty for a goods without a choice. */
export const specText = ({ sku_spec_format }: { sku_spec_format?: unknown }) =>
  listOf<SkuSpec>(sku_spec_format).map(({ spec_value_name }) => spec_value_name).join('; ')
