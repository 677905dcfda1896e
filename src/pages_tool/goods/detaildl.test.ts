// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, logOut, scriptShop } from '@/testing/scriptedShop'
import EscortPage from './detaildl.vue'

afterEach(logOut)

test.each([
  ['a guest', 'an escort of the shop itself', '找TA玩', 0, undefined],
  ['a member', 'another escort', '找TA玩', 7, 9],
  ['an escort', 'their own page', '不能购买自己的服务', 9, 9],
])('the button for %s who looks at %s says "%s"', async (_, __, words, member, dailian_id) => {
  const shop = scriptShop()
  if (member) logIn(member)
  shop.answers['/api/goodssku/goodsDetail'] = () => ({
    goods_sku_detail: { goods_id: 1, sku_id: 11, goods_name: '苏念', price: '38.00', goods_state: 1, stock: 5, unit: '次', duanwei: '峰顶', dailian_id },
  })
  shop.answers['/api/goodssku/goodsSku'] = () => []
  const { view } = placeOnPage(EscortPage, { global: { stubs: { WayOut: true } } }, { route: 'pages_tool/goods/detaildl', query: { goods_id: '1' } })
  await flushPromises()
  expect(view.findAll('.goods-action-button').map(button => button.text())).toEqual([words])
})
