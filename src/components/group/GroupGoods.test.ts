// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import type { GroupKind } from '@/common/group/groupKinds'
import { serverTime } from '@/common/serverClock'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import GroupGoods from './GroupGoods.vue'

async function open(kind: GroupKind, known: object = {}, group_id = '') {
  const shop = scriptShop()
  logIn(7)
  shop.answers[`/${kind}/api/goods/detail`] = () => ({
    goods_sku_detail: {
      goods_id: 1, sku_id: 11, id: 3, [`${kind}_id`]: 6, goods_name: '台灯', price: '99.00', goods_state: 1, stock: 5, goods_stock: 5, goods_content: '',
      pintuan_num: 3, pintuan_price: '80.00', promotion_price: '70.00', is_single_buy: 1, end_time: serverTime() + 600, ...known,
    },
  })
  shop.answers['/pinfan/api/pinfangroup/info'] = () => ({ group_id: 21, status: 2, head_id: 8, pintuan_num: 3, pintuan_count: 2, end_time: serverTime() + 60 })
  const { view } = placeOnPage(GroupGoods, { props: { kind }, global: { stubs: { WayOut: true } } }, { query: { [`${kind}_id`]: '6', group_id } })
  await flushPromises()
  return view
}

test.each<[GroupKind, known: object, group: string, words: string[]]>([
  ['pintuan', {}, '', ['¥ 99.00单独购买', '¥ 70.00发起拼团']],
  ['pintuan', { is_single_buy: 0 }, '', ['¥ 70.00发起拼团']],
  ['pintuan', { goods_stock: 2 }, '', ['库存不足']],
  ['pintuan', { goods_state: 0 }, '', ['该商品已下架']],
  ['pinfan', {}, '21', ['¥ 99.00单独购买', '¥ 80.00参与拼团']],
  // Too few pieces are left for a new group, but the friend's group can still take this visitor.
  ['pinfan', { goods_stock: 1 }, '21', ['¥ 80.00参与拼团']],
])('on the page of a "%s" goods with %j, a visitor invited to the group "%s" has the buttons %j', async (kind, known, group, words) => {
  const view = await open(kind, known, group)
  expect(view.findAll('.goods-action-button').map(button => button.text())).toEqual(words)
})

test('a purchase that the member gives up changes no price on the page', async () => {
  const view = await open('pinfan', {}, '21')
  await view.get('.group-own').trigger('click')
  await flushPromises()
  expect([view.get('.group-own').text(), view.findAll('.goods-action-button').at(-1)!.text()]).toEqual(['70.00元去开团', '¥ 80.00参与拼团'])
})
