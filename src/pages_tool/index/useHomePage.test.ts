// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { nextTick } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { openLogin } from '@/common/login/session'
import { redirectTo } from '@/common/page/navigation'
import { navigateTo } from '@/shell/stack'
import { setToken } from '@/store/state'
import { openPage } from '@/testing/openPage'
import { scriptShop } from '@/testing/scriptedShop'
import { useHomePage } from './useHomePage'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))
vi.mock('@/common/login/session', () => ({ openLogin: vi.fn() }))
vi.mock('@/shell/stack', async original => ({ ...await original<object>(), navigateTo: vi.fn(async () => {}) }))

beforeEach(() => {
  vi.clearAllMocks()
  scriptShop()
})

const open = () => openPage(useHomePage).used

test.each([
  ['is still on the home page is led there', false, [['/pages_tool/chat/im', { to_member_id: 0 }]]],
  ['is on the login page is led on by that page', true, []],
])('a guest who taps customer service, logs in and %s', async (_, leaves, opened) => {
  setToken('')
  const home = openPage(useHomePage)
  home.used.goCustomerService()
  expect(openLogin).toHaveBeenCalledWith('/pages_tool/chat/im?to_member_id=0')
  if (leaves) home.hide()
  setToken('member')
  await nextTick()
  expect(vi.mocked(redirectTo).mock.calls).toEqual(opened)
})

test.each([
  [{ enable: 1, image: 'a.png', link: ' https://a.example/b?c=1 ' }, '/pages_tool/webview/webview?src=https%3A%2F%2Fa.example%2Fb%3Fc%3D1'],
  [{ enable: 1, image: 'a.png', link: '/pages_tool/lottery/index' }, '/pages_tool/lottery/index'],
  [{ enable: 1, image: 'a.png' }, undefined],
  [{ enable: 0, image: 'a.png', link: '/pages_tool/lottery/index' }, undefined],
  [{ enable: 1, image: '', link: '/pages_tool/lottery/index' }, undefined],
])('a tap on the lottery\'s banner %j opens %s', async (record, target) => {
  scriptShop().answers['/lotterybanner/api/banner/info'] = () => ({ ...record })
  const home = open()
  await flushPromises()
  expect(home.lotteryBanner.value !== undefined).toBe(Boolean(record.enable && record.image))
  // On the next visit, the banner is there from the start.
  expect(open().lotteryBanner.value ?? undefined).toEqual(home.lotteryBanner.value)
  home.onLotteryBannerClick()
  expect([...vi.mocked(navigateTo).mock.calls, ...vi.mocked(redirectTo).mock.calls].flat()[0]).toBe(target)
})
