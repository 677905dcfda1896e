// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { getStorage, setStorage } from '@/shell/phone/storage'
import { openPage } from '@/testing/openPage'
import { useCheckoutOpening } from './useCheckoutOpening'

test('a page that the member has left doesn\'t replace the order that another page has handed over since', async () => {
  const { used: opening, leave } = openPage(useCheckoutOpening)
  leave()
  setStorage('orderCreateData', { sku_id: 1011, num: 1 })
  await opening.openCheckout('buy_now', { cart_ids: '5' })
  expect(getStorage('orderCreateData')).toEqual({ sku_id: 1011, num: 1 })
})
