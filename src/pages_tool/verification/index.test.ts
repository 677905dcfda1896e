// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop } from '@/testing/scriptedShop'
import Desk from './index.vue'

test.each([
  ['QUJD==', 'QUJD=='], ['https://shop.example/pages_tool/verification/detail?code=A%2FB', 'A/B'],
  [`/pages_tool/verification/detail?scene=${encodeURIComponent('verify_code-43&id-7')}`, '43'],
])('the scanned text "%s" holds the code "%s"', async (text, code) => {
  const shop = scriptShop()
  logIn(1)
  Object.assign(globalThis.shellScript!, { canScan: async () => true, scanCode: async () => text })
  shop.answers['/api/verify/checkisverifier'] = () => 1
  shop.answers['/api/verify/verifyInfo'] = () => refuse()
  const { view } = placeOnPage(Desk)
  await flushPromises()
  await view.get('.desk-scan button').trigger('click')
  await flushPromises()
  expect(shop.sent('/api/verify/verifyInfo')).toMatchObject([{ verify_code: code }])
})
