// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import SplitGroups from './SplitGroups.vue'
import SplitOffers from './SplitOffers.vue'

test.each([
  ['all activities', SplitOffers, '/hongbao/api/hongbao/lists'],
  ['the member\'s own groups', SplitGroups, '/hongbao/api/hongbao/launchPage'],
] as const)('in the list of %s, pictures come as the shop has stored them', async (_, list, path) => {
  const shop = scriptShop()
  logIn(7)
  globalThis.shellScript!.onNearness = (_: Element, tell: (near: boolean) => void) => (tell(true), () => {})
  const packet = { hongbao_id: 4, group_id: 9, name: '开黑红包', image: 'upload/packet.jpg', divide_num: 3, money: '8.88', start_time: 1, g_status: 0 }
  shop.answers[path] = () => ({ list: [packet] })
  const { view } = placeOnPage(list, { props: { kind: 'hongbao' } })
  await flushPromises()
  expect(view.findAll('.goods-picture').map(picture => picture.attributes('src'))).toEqual([expect.stringMatching(/upload\/packet\.jpg$/)])
})
