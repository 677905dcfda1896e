// @vitest-environment happy-dom
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { diyRedirectTo } from '@/common/page/navigation'
import type { DiyPicture } from '@/types/diy'
import DiyImgAds from './DiyImgAds.vue'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), diyRedirectTo: vi.fn() }))
vi.mock('@/common/images', async original => ({ ...await original<object>(), img: (path: string) => path }))
// A carousel turns until it is removed, even after the last test.
enableAutoUnmount(afterEach)
beforeEach(() => {
  globalThis.shellScript = { onSizeChange: () => () => {}, getImageInfo: async () => ({ width: 100, height: 20 }) }
})

async function show(...list: DiyPicture[]) {
  const view = mount(DiyImgAds, { props: { value: { componentName: 'ImageAds', margin: { both: 10 }, list } } })
  await flushPromises()
  return view
}
const wide = { imageUrl: 'wide', imgWidth: 750, imgHeight: 300 }
const high = { imageUrl: 'high', imgWidth: '750', imgHeight: '500' }
const unmeasured = { imageUrl: 'unmeasured', imgWidth: '', imgHeight: '' }

test.each([
  ['all slides are as high as the flattest one', [high, wide], 0.4, 2],
  ['an advert without a picture is no slide, but its height counts', [high, { ...wide, imageUrl: '' }], 0.4, 1],
  ['a picture whose size the layout doesn\'t tell is measured', [high, unmeasured, wide], 0.2, 3],
])('%s', async (_, list, shape, slides) => {
  const view = await show(...list)
  expect(view.get('.van-swipe').attributes('style')).toContain(`(750 * var(--rpx) - 20px) * ${shape})`)
  expect(view.findAll('.van-swipe-item')).toHaveLength(slides)
  expect(view.findAll('.marks i')).toHaveLength(slides > 1 ? slides : 0)
})

test('a single advert is no carousel', async () => {
  const link = { wap_url: '/a' }
  const view = await show({ ...wide, link })
  expect(view.find('.van-swipe').exists()).toBe(false)
  await view.get('img').trigger('click')
  expect(diyRedirectTo).toHaveBeenCalledWith(link)
})

test.each(['load', 'error'])('the pictures of the other slides load after the first one\'s "%s"', async outcome => {
  const view = await show(high, wide)
  const pictures = () => view.findAll('img').map(picture => picture.attributes('src'))
  expect(pictures()).toEqual(['high'])
  await view.get('img').trigger(outcome)
  expect(pictures()).toEqual(['high', 'wide'])
})
