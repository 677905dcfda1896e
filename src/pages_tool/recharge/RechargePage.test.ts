// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import RechargePage from './RechargePage.vue'

const CREATE = '/memberrecharge/api/ordercreate/create'

test('a member who would get less for the money than the page says orders nothing before reading so', async () => {
  const shop = scriptShop()
  logIn(7, { member_type: 0 })
  let android_recharge_rate = '6'
  Object.assign(shop.answers, {
    '/memberrecharge/api/memberrecharge/page': () => ({ list: [{ recharge_id: 1, face_value: '100.00', buy_price: '100.00', point: 0, growth: 0, coupon_id: '' }] }),
    '/api/pay/getBalanceConfig': () => ({ balance_show: 1, android_recharge_rate }),
    '/api/pay/type': () => ({ pay_type: 'wechatpay' }),
    '/api/member/info': () => ({ member_id: 7, status: 1, member_type: 0 }),
  })
  const { view } = placeOnPage(RechargePage, { attachTo: document.body, props: { kind: 'recharge' } })
  await flushPromises()
  async function pay() {
    for (const name of ['充值', '确认支付']) {
      [...document.querySelectorAll('button')].findLast(({ textContent }) => textContent === name)!.click()
      await flushPromises()
    }
  }
  android_recharge_rate = '30'
  await pay()
  expect([shop.toasts, shop.count(CREATE)]).toEqual([['套餐已更新，请确认后再试'], 0])
  expect(view.text()).toContain('实际到账 70.00 元')
  await vi.waitFor(async () => {
    await pay()
    expect(shop.count(CREATE)).toBe(1)
  })
})
