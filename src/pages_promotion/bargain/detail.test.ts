// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { setAddonIsExist } from '@/store/state'
import { placeOnPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop } from '@/testing/scriptedShop'
import Detail from './detail.vue'

test('a cut that ends while the member fills in its form is no longer offered', async () => {
  const shop = scriptShop()
  logIn(7)
  setAddonIsExist({ form: 1, bargain: 1 })
  const goods = { goods_id: 1, sku_id: 11, id: 701, bargain_id: 7, sku_name: '马克杯', price: '45.00', floor_price: '9.90', bargain_stock: 5, goods_state: 1, bargain_status: 1 }
  shop.answers['/bargain/api/bargain/detail'] = () => ({ goods_sku_detail: { ...goods }, launch_info: [], launch_list: [] })
  shop.answers['/form/api/form/goodsform'] = () => [{ id: 5, controller: 'Text', name: '', value: { title: '刻字' } }]
  shop.answers['/bargain/api/goods/goodsSku'] = () => []
  shop.answers['/bargain/api/bargain/launch'] = () => {
    goods.bargain_status = 2
    refuse('活动已结束')
  }
  const { view } = placeOnPage(Detail, { attachTo: document.body }, { route: 'pages_promotion/bargain/detail', query: { b_id: '7' } })
  await flushPromises()
  for (const name of ['立即参与砍价', '立即抢购']) {
    [...document.querySelectorAll('button')].find(({ textContent }) => textContent?.trim() === name)!.click()
    await vi.dynamicImportSettled()
  }
  expect([shop.toasts, document.querySelector('.sku-picker')]).toEqual([['活动已结束'], null])
  expect(view.text()).toContain('活动已结束')
})
