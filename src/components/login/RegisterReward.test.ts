// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { openAfterLogin } from '@/common/login/session'
import { setAddonIsExist } from '@/store/state'
import { placeOnPage } from '@/testing/openPage'
import { scriptShop } from '@/testing/scriptedShop'
import RegisterReward from './RegisterReward.vue'

vi.mock('@/common/login/session', async original => ({ ...await original<object>(), openAfterLogin: vi.fn() }))

test.each([
  ['goes on to the page that they wanted', false, [['/pages_tool/member/coupon']]],
  ['stays where they are if they have left the form before the shop\'s answer', true, []],
])('a new member without gifts %s', async (_, leaves, opened) => {
  vi.mocked(openAfterLogin).mockClear()
  setAddonIsExist({ memberregister: 1 })
  const waiting = scriptShop().hold('/memberregister/api/Config/Config')
  const { view, leave } = placeOnPage(RegisterReward)
  void view.vm.open('/pages_tool/member/coupon')
  await vi.waitFor(() => expect(waiting).toHaveLength(1))
  if (leaves) leave()
  waiting[0]!({ is_use: 0 })
  await flushPromises()
  expect(vi.mocked(openAfterLogin).mock.calls).toEqual(opened)
})
