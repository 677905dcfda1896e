// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { openPage, placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import RecordPage from './record.vue'
import { useGame } from './useGame'

test('a member who opens the records during a draw sees its prize there once the draw is over', async () => {
  const shop = scriptShop()
  logIn(7)
  shop.answers['/egg/api/egg/info'] = () => ({ status: 1, surplus_num: 3, points: 0 })
  shop.answers['/api/memberaccount/info'] = () => ({ point: 100 })
  const { used: game } = openPage(() => useGame('egg'), { query: { id: '2' } })
  await flushPromises()
  const draws = shop.hold('/egg/api/egg/lottery')
  void game.lottery()
  await flushPromises()

  shop.answers['/api/game/recordPage'] = () => ({ list: [] })
  const { view } = placeOnPage(RecordPage, {}, { query: { id: '2' } })
  await flushPromises()
  expect(view.text()).toContain('暂无中奖记录')
  shop.answers['/api/game/recordPage'] = () => ({ list: [{ award_name: '红包', award_type: 2, balance: '5.00', create_time: 1 }] })
  draws[0]!({ is_winning: 1 })
  await flushPromises()
  expect(view.text()).toContain('红包')
})
