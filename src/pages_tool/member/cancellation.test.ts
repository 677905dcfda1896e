// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import AgreementPage from './cancellation.vue'

test('members may leave a shop that has never written an agreement', async () => {
  const shop = scriptShop()
  logIn(7)
  shop.answers['/membercancel/api/membercancel/agreement'] = () => null
  const { view } = placeOnPage(AgreementPage)
  await flushPromises()
  expect(view.text()).toContain('下一步')
})
