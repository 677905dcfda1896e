// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import QxEmpty from './QxEmpty.vue'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), HOME: 'home', redirectTo: vi.fn() }))
vi.mock('@/common/images', async original => ({ ...await original<object>(), clientPicture: () => '' }))

test.each([
  [{}, '去逛逛', ['home']],
  [{ emptyBtn: { text: '回首页' } }, '回首页', ['home']],
  [{ emptyBtn: { url: '/pages_tool/goods/list' as const } }, '去逛逛', ['/pages_tool/goods/list', {}, 'redirectTo']],
])('with %j the button "%s" opens %j', async (props, text, opened) => {
  const button = mount(QxEmpty, { props }).get('button')
  await button.trigger('click')
  expect([button.text(), vi.mocked(redirectTo).mock.lastCall]).toEqual([text, opened])
})

test('the message can do without a button', () => {
  expect(mount(QxEmpty, { props: { isIndex: false } }).text()).toBe('暂无相关数据')
})
