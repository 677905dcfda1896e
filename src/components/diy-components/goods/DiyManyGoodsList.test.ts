// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { setComponentRefresh } from '@/store/state'
import { placeOnPage } from '@/testing/openPage'
import { scriptShop } from '@/testing/scriptedShop'
import type { DiyManyGoodsListEntry } from '@/types/diy'
import DiyManyGoodsList from './DiyManyGoodsList.vue'

test('the chosen list stays after a refresh, but a member who comes back from another page sees the first one', async () => {
  scriptShop().answers['/api/goodssku/components'] = () => []
  const value: DiyManyGoodsListEntry = { componentName: 'ManyGoodsList', list: [{ title: '零食' }, { title: '玩偶' }] }
  const { view, show, hide } = placeOnPage(DiyManyGoodsList, { props: { value } })
  const chosen = () => view.get('[aria-pressed="true"]').text()
  await view.findAll('button')[1]!.trigger('click')
  setComponentRefresh()
  await flushPromises()
  expect(chosen()).toBe('玩偶')
  hide()
  await flushPromises()
  show()
  await flushPromises()
  expect(chosen()).toBe('零食')
})
