// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { openAddress, redirectTo } from '@/common/page/navigation'
import { placeOnPage } from '@/testing/openPage'
import { scriptShop } from '@/testing/scriptedShop'
import List from './list.vue'

vi.mock('@/common/page/navigation', async load => ({ ...await load<object>(), openAddress: vi.fn(), redirectTo: vi.fn() }))

test('a question opens its answer, a web page, or a page of the client', async () => {
  const links = [{}, { link_address: null }, { link_address: 'https://shop.example/?a=1' }, { link_address: ' /pages_tool/goods/list' }]
  scriptShop().answers['/api/helpclass/lists'] = () => [{ class_name: '下单', child_list: links.map((link, id) => ({ id, title: `${id}`, ...link })) }]
  const { view } = placeOnPage(List)
  await flushPromises()
  for (const question of view.findAll('.cell-row')) await question.trigger('click')
  expect(vi.mocked(redirectTo).mock.calls).toEqual([
    ['/pages_tool/help/detail', { id: 0 }], ['/pages_tool/help/detail', { id: 1 }],
    ['/pages_tool/webview/webview', { src: 'https%3A%2F%2Fshop.example%2F%3Fa%3D1' }, 'redirectTo'],
  ])
  expect(vi.mocked(openAddress).mock.calls).toEqual([['/pages_tool/goods/list']])
})
