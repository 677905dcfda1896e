// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import AgreementPage from './cancellation.vue'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

test('a member can go on to delete the account if the shop has no agreement', async () => {
  const shop = scriptShop()
  logIn(7)
  shop.answers['/membercancel/api/membercancel/agreement'] = () => null
  const { view } = placeOnPage(AgreementPage)
  await flushPromises()
  expect(view.text()).not.toContain('同意')
  await view.get('.main-button').trigger('click')
  expect(redirectTo).toHaveBeenCalledWith('/pages_tool/member/assets')
})
