// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { placeOnPage } from '@/testing/openPage'
import { scriptShop } from '@/testing/scriptedShop'
import TopicPage from './detail.vue'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

test.each(['129.00', '0.00'])('the goods of a topic open and cost ¥%s as the topic says, whatever else their rows hold', async topic_price => {
  const ownFields = { goods_id: 101, goods_name: '耳机', goods_image: 'b.png', discount_price: '139.00', member_price: '119.00', promotion_type: 0 }
  scriptShop().answers['/topic/api/topicgoods/page'] = () => ({
    list: [{ id: 41, sku_name: '耳机 白色', sku_image: 'a.png', topic_price, price: '139.00', ...ownFields }],
  })
  const { view } = placeOnPage(TopicPage, {}, { query: { topic_id: '1' } })
  await flushPromises()
  expect(view.get('.goods-card').text()).toContain(`¥${topic_price}`)
  await view.get('.goods-card').trigger('click')
  expect(redirectTo).toHaveBeenCalledWith('/pages_promotion/topics/goods_detail', { id: 41 })
})
