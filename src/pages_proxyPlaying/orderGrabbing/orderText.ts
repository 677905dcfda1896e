/** The words for an order's price, hours and type in the hall. */
import { fromCents, toCents } from '@/common/values/cents'
import type { EscortOrder } from '@/types/escortOrder'

export const orderMoney = ({ order_money }: Pick<EscortOrder, 'order_money'>) => fromCents(toCents(order_money))

/** The hours of an order; empty if it isn't sold by time. */
export const orderHours = ({ num }: EscortOrder) => num && `${Number(num) || 0}/小时`

export function serviceOrderTypeLabel({ service_order_type, sku_name, sku_spec_format, goods_dailian_id }: EscortOrder): string {
  if (service_order_type) return service_order_type
  const specs = typeof sku_spec_format === 'string' ? sku_spec_format : JSON.stringify(sku_spec_format ?? '')
  const text = (sku_name ?? '') + specs
  if (text.includes('甜蜜单')) return '甜蜜单'
  return text.includes('基础单') || goods_dailian_id > 0 ? '基础订单' : '普通订单'
}
