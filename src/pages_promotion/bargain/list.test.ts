// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { serverTime } from '@/common/serverClock'
import { setAddonIsExist } from '@/store/state'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import BargainZone from './list.vue'

test('a member whose zone failed to load sees their own cut after loading it again', async () => {
  const shop = scriptShop()
  logIn(7)
  setAddonIsExist({ bargain: 1 })
  const { view } = placeOnPage(BargainZone, { global: { stubs: { HoverNav: true } } })
  await flushPromises()
  expect(view.text()).toContain('重新加载')

  const prices = { goods_image: '', label_name: '', join_num: 1, price: '79.00', floor_price: '9.00' }
  shop.answers['/bargain/api/goods/page'] = () => ({ list: [{ ...prices, bargain_id: 1, sku_name: '键盘', sale_num: 0, bargain_stock: 5 }] })
  shop.answers['/bargain/api/goods/bargainingList'] = () =>
    [{ ...prices, bargain_id: 2, launch_id: 5, goods_name: '公仔', curr_price: '55.00', end_time: serverTime() + 600 }]
  await view.findAll('button').find(button => button.text() === '重新加载')!.trigger('click')
  await flushPromises()
  expect(view.findAll('h2').map(name => name.text())).toEqual(['公仔', '键盘'])
})
