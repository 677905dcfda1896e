import { expect, test } from 'vitest'
import { parseAddress } from './address'

test('a link with a slash behind its route leads to the same page', () => {
  expect(parseAddress('/pages_tool/goods/detail/?goods_id=5')).toEqual({ route: 'pages_tool/goods/detail', query: { goods_id: '5' } })
})
