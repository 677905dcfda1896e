// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, logOut, scriptShop } from '@/testing/scriptedShop'
import type { MemberServiceCard, ServiceCardItem } from '@/types/serviceCard'
import MyDetail from './my_detail.vue'

afterEach(logOut)

test('a code that was used meanwhile isn\'t shown again, and an item that is used up shows no code', async () => {
  const shop = scriptShop()
  logIn(7)
  const cardWith = (verify_code: string, use_num: number) => ({
    card_id: 5, card_type: 'oncecard', status: 1, goods_name: '畅玩卡', goods_image: '', card_item: [
      { item_id: 1, card_id: 5, sku_name: '包厢', sku_image: '', num: 2, use_num, goods_class: 4, expire_time: 0, verify_code, barcode: '' } as ServiceCardItem,
    ],
  }) as MemberServiceCard
  let card = cardWith('111', 0)
  shop.answers['/cardservice/api/membercard/detail'] = () => card
  const { view, show } = placeOnPage(MyDetail, {}, { query: { card_id: '5' } })
  await flushPromises()

  card = cardWith('222', 1)
  await view.get('.small-button').trigger('click')
  await flushPromises()
  const dialog = () => document.querySelector('[role=dialog]')?.textContent
  expect(dialog()).toMatch(/x 1.*222/)

  card = cardWith('333', 2)
  show()
  await flushPromises()
  expect(dialog()).toBeUndefined()
})
