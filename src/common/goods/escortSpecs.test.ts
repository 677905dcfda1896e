import { expect, test } from 'vitest'
import { buildEscortSpecFormatFromSkus } from './escortSpecs'

const sku = (sku_id: number, more = {}) => ({ sku_id, ...more })

test.each([
  ['SKUs keep their own names', [sku(1), sku(2, { sku_spec_format: '[{"spec_value_name":"甜蜜单"}]' }), sku(3)], 3, ['规格1', '甜蜜单', '规格3'], 3],
  ['the only SKU is the plain kind', [sku(1)], undefined, ['普通基础单'], 1],
])('%s', (_, skus, chosen, names, selected) => {
  const [group] = buildEscortSpecFormatFromSkus(skus, chosen)!
  expect(group).toMatchObject({ spec_name: '订单类型' })
  expect(group!.value.map(({ spec_value_name }) => spec_value_name)).toEqual(names)
  expect(group!.value.filter(value => value.selected).map(({ sku_id }) => sku_id)).toEqual([selected])
  expect(new Set(group!.value.map(({ spec_value_id }) => spec_value_id)).size).toBe(names.length)
})

test('without SKUs there is nothing to choose', () => expect(buildEscortSpecFormatFromSkus([], 1)).toBeNull())
