// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { setCopyright } from '@/store/state'
import QxCopyright from './QxCopyright.vue'

vi.mock('@/common/images', async original => ({ ...await original<object>(), img: (path: string) => path }))
vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

const record = { logo: 'logo.png', copyright_link: 'https://shop.example/?a=1', icp: '', gov_record: '' }

test.each([
  [null, false, false],
  [{ ...record, logo: '' }, true, true],
  [record, true, false],
  [{ ...record, icp: '浙ICP备1号' }, true, true],
])('with the record %j there is a footer: %s; once the logo has failed to load, there is still one: %s', async (copyright, before, after) => {
  setCopyright(copyright)
  const footer = mount(QxCopyright)
  expect(footer.find('footer').exists()).toBe(before)
  if (copyright?.logo) await footer.get('img').trigger('error')
  expect([footer.find('footer').exists(), footer.find('img').exists()]).toEqual([after, false])
})

test('the logo opens the shop\'s web page, but no other kind of address', async () => {
  setCopyright(record)
  await mount(QxCopyright).get('img').trigger('click')
  setCopyright({ ...record, copyright_link: 'javascript:alert(1)' })
  await mount(QxCopyright).get('img').trigger('click')
  expect(vi.mocked(redirectTo).mock.calls).toEqual([['/pages_tool/webview/webview', { src: 'https%3A%2F%2Fshop.example%2F%3Fa%3D1' }]])
})
