// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import OrderDetail from './order_detail.vue'

vi.mock('@/common/page/navigation', async load => ({ ...await load<object>(), redirectTo: vi.fn() }))

test('a member who has used the first card of a purchase gives the next one to a friend', async () => {
  const shop = scriptShop()
  logIn(7)
  const cards = [{ member_card_id: 1, status: 'used' }, { member_card_id: 2, status: 'to_use' }]
  shop.answers['/giftcard/api/order/detail'] = () => ({
    order_id: 5, order_status: 'complete', order_status_name: '已完成', card_right_type: 'goods', num: 2, order_name: '补给包', card_cover: '',
    order_no: 'N', goods_money: '9.00', order_money: '9.00', card_list: cards,
  })
  shop.answers['/giftcard/api/membercard/lists'] = ({ status }) => ({
    list: cards.filter(card => card.status === status).map(card => ({ ...card, is_allow_transfer: 1, is_transfer: 0 })),
  })
  const { view } = placeOnPage(OrderDetail, {}, { query: { order_id: '5' } })
  await flushPromises()
  await view.findAll('button').find(button => button.text() === '赠送好友')!.trigger('click')
  expect(redirectTo).toHaveBeenLastCalledWith('/pages_promotion/giftcard/give', { member_card_id: 2 })
})
