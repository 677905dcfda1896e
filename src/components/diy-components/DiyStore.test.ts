// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { setGlobalStoreInfo } from '@/store/state'
import { placeOnPage } from '@/testing/openPage'
import type { StoreInfo } from '@/types/store'
import DiyStore from './DiyStore.vue'

vi.mock('@/common/page/navigation', async load => ({ ...await load<object>(), redirectTo: vi.fn() }))

const openMap = vi.fn(async () => {})
beforeEach(() => {
  vi.clearAllMocks()
  globalThis.shellScript = { openMap }
})

const known = { store_id: 3, store_name: '西湖店', store_image: 'a.jpg', latitude: '30.2', longitude: '120.1', show_address: '文三路 90 号' }
const show = (style: number) => placeOnPage(DiyStore, { props: { value: { componentName: 'StoreShow', style } } }).view

const list = ['/pages_tool/store/list']
const search = ['/pages_tool/goods/search']
const detail = ['/pages_tool/store/detail', { store_id: 3 }]

test.each([
  [1, '.name', list], [1, 'img', detail], [2, '.name', list], [2, 'img', detail], [2, '.mark', search], [3, '.name', list], [3, '.field', search],
])('in style %d a tap on %s opens the page %j', async (style, part, target) => {
  setGlobalStoreInfo(known)
  await show(style).get(part).trigger('click')
  expect(vi.mocked(redirectTo).mock.calls).toEqual([target])
})

test.each<[Partial<StoreInfo>, number]>([
  [{}, 1], [{ latitude: '', longitude: '' }, 0], [{ latitude: 'north' }, 0], [{ store_id: 0 }, 0],
])('a tap on the address of a store with %j opens %d maps', async (fields, maps) => {
  setGlobalStoreInfo({ ...known, ...fields })
  await show(1).get('.address').trigger('click')
  expect(openMap).toHaveBeenCalledTimes(maps)
  if (maps) expect(openMap).toHaveBeenCalledWith({ latitude: 30.2, longitude: 120.1, name: '西湖店' })
})

test('without a store the picture leads nowhere, and everything else leads to the list of stores', async () => {
  setGlobalStoreInfo(null)
  const view = show(2)
  expect(view.text()).toContain('定位中...')
  await view.get('img').trigger('click')
  expect(redirectTo).not.toHaveBeenCalled()
  await view.trigger('click')
  expect(vi.mocked(redirectTo).mock.calls).toEqual([list])
})
