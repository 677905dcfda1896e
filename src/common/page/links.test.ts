// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { h } from 'vue'
import { expect, test, vi } from 'vitest'
import { followable, linkName, linkTo } from './links'

test('a link within another is followed alone, by finger and by key, and a button keeps its keys', async () => {
  const [outer, inner] = [vi.fn(), vi.fn()]
  const view = mount(() => h('div', followable(outer), [h('span', followable(inner)), h('button')]))
  await view.get('span').trigger('click')
  for (const place of ['span', 'button']) await view.get(place).trigger('keydown', { key: 'Enter' })
  expect([outer, inner].map(follow => follow.mock.calls.length)).toEqual([0, 2])
  await view.trigger('keydown', { key: 'Enter' })
  expect(outer).toHaveBeenCalledOnce()
})

test.each([
  [{ wap_url: '/pages/goods/list', title: '精选好物' }, true, '精选好物'],
  [{ name: 'X', wap_url: '/pages/member/index' }, true, '会员中心'],
  [{ name: 'X', wap_url: 'https://elsewhere.example' }, false, ''],
  [undefined, false, ''],
])('%j leads somewhere: %s, and is called "%s"', (link, leads, name) => {
  expect([Object.hasOwn(linkTo(link), 'role'), linkName(link)]).toEqual([leads, name])
})
