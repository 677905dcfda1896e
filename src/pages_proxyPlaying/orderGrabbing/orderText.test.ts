import { expect, test } from 'vitest'
import type { EscortOrder } from '@/types/escortOrder'
import { orderHours, orderMoney, serviceOrderTypeLabel } from './orderText'

test.each<[Partial<EscortOrder>, string]>([
  [{}, '普通订单'],
  [{ goods_dailian_id: 5 }, '基础订单'],
  [{ sku_name: '普通基础单' }, '基础订单'],
  [{ sku_name: '普通基础单', sku_spec_format: [{ spec_name: '', spec_value_name: '甜蜜单' }], goods_dailian_id: 5 }, '甜蜜单'],
  [{ sku_name: '甜蜜单', service_order_type: '通宵单' }, '通宵单'],
])('the type of the order %o is %s', (order, label) => {
  expect(serviceOrderTypeLabel(order as EscortOrder)).toBe(label)
})

test('hours lose their trailing zeros, and money has two decimals', () => {
  expect([orderHours({ num: '3.50' } as EscortOrder), orderHours({ num: '' } as EscortOrder), orderMoney({ order_money: '1.005' }), orderMoney({ order_money: 12.5 as never })])
    .toEqual(['3.5/小时', '', '1.01', '12.50'])
})
