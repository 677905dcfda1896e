// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { scriptShop } from '@/testing/scriptedShop'
import SpecPopup from './SpecPopup.vue'

test('a size that is tapped is the one that goes into the cart, however late it loads', async () => {
  const shop = scriptShop()
  const specs = JSON.stringify([{ spec_name: '规格', value: [6, 12].map(cans => ({ spec_value_name: `${cans}罐`, sku_id: cans })) }])
  const replies = shop.hold('/api/goodssku/getInfoForCategory')
  const answerNext = async (sku_id: number) => {
    replies.shift()!({ sku_id, stock: 9, goods_spec_format: specs })
    await flushPromises()
  }
  const add = vi.fn()
  const { view } = placeOnPage(SpecPopup, { props: { cart: { add, countOf: () => 0 } as never } })
  const tap = async (text: string) => {
    [...document.querySelectorAll('button')].find(({ textContent }) => textContent?.trim() === text)!.click()
    await flushPromises()
  }
  void view.vm.open(6)
  await answerNext(6)
  await tap('12罐')
  await tap('12罐')
  replies.shift()!(null)
  await flushPromises()
  await tap('加入购物车')
  expect([add.mock.calls, shop.toasts]).toEqual([[], ['规格加载中，请稍候']])
  await answerNext(12)
  await tap('加入购物车')
  expect(add.mock.calls).toEqual([[expect.objectContaining({ sku_id: 12 })]])
})
