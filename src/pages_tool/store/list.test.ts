// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { scriptShop } from '@/testing/scriptedShop'
import List from './list.vue'

test('all stores come back when the field of a search is emptied; blanks in an empty field ask for nothing', async () => {
  const shop = scriptShop()
  shop.answers['/api/store/page'] = () => ({ list: [] })
  const { view } = placeOnPage(List)
  for (const typed of [' ', '  ', '西湖', '']) {
    await view.get('input').setValue(typed)
    if (typed.trim()) await view.get('form').trigger('submit')
    await flushPromises()
  }
  expect(shop.sent('/api/store/page').map(({ keyword }) => keyword)).toEqual(['', '西湖', ''])
})
