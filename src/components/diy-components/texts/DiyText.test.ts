// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { diyRedirectTo } from '@/common/page/navigation'
import type { DiyTextEntry } from '@/types/diy'
import DiyText from './DiyText.vue'

vi.mock('@/common/images', async original => ({ ...await original<object>(), clientPicture: (name: string) => `/${name}`, img: (path: string) => path }))
vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), diyRedirectTo: vi.fn() }))
beforeEach(() => void vi.mocked(diyRedirectTo).mockClear())

const link = { wap_url: '/title' }
const more = { isShow: true, text: '更多', link: { wap_url: '/more' } }
const show = (entry: Partial<DiyTextEntry>) => mount(DiyText, {
  props: { value: { componentName: 'Text', style: 'style-0', text: '热门', fontSize: 16, link, more, ...entry } },
})

test.each([
  ['style-9', more.link], ['style-10', more.link], ['style-11', more.link], ['style-12', more.link], ['style-16', more.link],
  ['style-14', link],
])('in %s the link to more leads to %j', async (style, target) => {
  await show({ style }).get('.more').trigger('click')
  expect(vi.mocked(diyRedirectTo).mock.calls).toEqual([[target]])
})

test('a tap beside the link to more follows the title\'s link, even in an unknown style', async () => {
  const view = show({ style: 'style-17' })
  expect(view.text()).toBe('')
  await view.trigger('click')
  expect(diyRedirectTo).toHaveBeenCalledWith(link)
})

test.each([
  ['style-9', true], ['style-12', true], ['style-14', false], ['style-15', false], ['style-16', false],
])('%s keeps the place of an empty second line: %s', (style, kept) => {
  expect(show({ style, subTitle: { text: '' } }).find('.subtitle').exists()).toBe(kept)
})

test('the link to more can be switched off', () => {
  expect(show({ style: 'style-9', more: { ...more, isShow: 0 } }).find('.more').exists()).toBe(false)
})
