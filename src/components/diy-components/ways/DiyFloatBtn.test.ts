// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { diyRedirectTo } from '@/common/page/navigation'
import { placeOnPage } from '@/testing/openPage'
import type { DiyFloatBtnEntry } from '@/types/diy'
import DiyFloatBtn from './DiyFloatBtn.vue'
import DiyQuickNav from './DiyQuickNav.vue'

vi.mock('@/common/page/navigation', async load => ({ ...await load<object>(), diyRedirectTo: vi.fn() }))
vi.mock('@/common/phone/systemInfo', async load => ({ ...await load<object>(), getStatusBarHeight: () => 20 }))
vi.mock('@/common/diy/diyGroup', () => ({ useFloat: vi.fn() }))
beforeEach(() => void vi.clearAllMocks())

const rpx = (length: number) => `calc(${length} * var(--rpx))`
const fromFoot = (length: number) => `calc(${length} * var(--rpx) + env(safe-area-inset-bottom))`

test.each([
  [1, 0, { left: rpx(30), top: rpx(40) }],
  ['2', '30', { right: rpx(30), top: rpx(100) }],
  [1, '', { left: rpx(30), top: rpx(100) }],
  [3, -20, { left: rpx(30), bottom: fromFoot(160) }],
  [4, 10, { right: rpx(30), bottom: fromFoot(220) }],
  [4, undefined, { right: rpx(30), bottom: fromFoot(160) }],
  [undefined, 10, { right: rpx(40), bottom: '20%' }],
])('in corner %s, with a distance of %s, the buttons stand at %j', (bottomPosition, btnBottom, place) => {
  const value: DiyFloatBtnEntry = { componentName: 'FloatBtn', bottomPosition, btnBottom, imageSize: 40, list: [{ imageUrl: 'a.png' }] }
  const { view } = placeOnPage(DiyFloatBtn, { props: { value } })
  const { style } = view.get('.float-buttons').element as HTMLElement
  expect({ left: style.left, right: style.right, top: style.top, bottom: style.bottom }).toEqual({ left: '', right: '', top: '', bottom: '', ...place })
  expect(view.get('a').attributes('style')).toBe('width: 40px; height: 40px;')
})

test('chips and floating buttons follow their links; a chip has a picture only where it names one', async () => {
  const link = { name: 'LINK', wap_url: '/pages_tool/goods/list' }
  const list = [{ title: '无图', iconType: 'img', link }, { title: '默认图', iconType: 'img', icon: 'x', link }, { title: '图标', iconType: 'icon', icon: 'x', link }]
  const { view: chips } = placeOnPage(DiyQuickNav, { props: { value: { componentName: 'QuickNav', list } } })
  expect(chips.findAll('a').map(chip => [chip.find('img').exists() && chip.get('img').attributes('src'), chip.find('.diy-icon').exists()])).toEqual([
    [false, false], [expect.stringContaining('default_img/goods.png'), false], [false, true],
  ])
  await chips.get('a').trigger('click')
  const { view: buttons } = placeOnPage(DiyFloatBtn, { props: { value: { componentName: 'FloatBtn', list: [...list, { iconType: '', imageUrl: 'a.png', link }] } } })
  // A floating button without a picture would only be in the way.
  expect(buttons.findAll('a').map(button => button.find('img').exists())).toEqual([false, true])
  await buttons.get('a').trigger('click')
  expect(vi.mocked(diyRedirectTo).mock.calls).toEqual([[link], [link]])
})
