// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import RewardIncome from './rewardIncome.vue'

test('tips without a number have a row each, and a tip whose share the shop doesn\'t tell shows +0.00', async () => {
  const tip = { gift_name: '玫瑰花', gift_image: '', member_nickname: '小满', price: '5.20' }
  const shop = scriptShop()
  shop.answers['/api/reward/incomeList'] = () => ({ list: [{ ...tip, pay_time: 100, escort_amount: '4.16' }, { ...tip, pay_time: 200 }] })
  logIn(7)
  const { view } = placeOnPage(RewardIncome)
  await flushPromises()
  expect(view.findAll('.tip b').map(amount => amount.text())).toEqual(['+4.16', '+0.00'])
})
