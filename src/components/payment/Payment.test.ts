// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop } from '@/testing/scriptedShop'
import Payment from './Payment.vue'

test('a serial that the shop refuses, since the platform knows another amount for it, is replaced before the next confirmation', async () => {
  const shop = scriptShop()
  Object.assign(globalThis.shellScript!, { requestPayment: () => new Promise(() => {}) })
  Object.assign(shop.answers, {
    '/api/pay/type': () => ({ pay_type: 'wechatpay' }),
    '/api/pay/info': ({ out_trade_no }: { out_trade_no: string }) => ({ out_trade_no, pay_money: '12.00', pay_status: 0 }),
    '/api/pay/status': () => ({ pay_status: 0 }),
    '/api/pay/resetpay': () => 'S2',
    '/api/pay/pay': ({ out_trade_no }: { out_trade_no: string }) => out_trade_no === 'S1' ? refuse('支付金额已变化') : { data: { package: 'prepay' } },
  })
  logIn(7)
  const { view } = placeOnPage(Payment)
  await view.vm.getPayInfo('S1')
  const button = () => [...document.querySelectorAll('button')].find(({ textContent }) => textContent === '确认支付')!
  for (let tap = 0; tap < 2; tap++) {
    button().click()
    await flushPromises()
  }
  expect(shop.asked.filter(({ path }) => path === '/api/pay/pay').map(({ fields }) => fields.out_trade_no)).toEqual(['S1', 'S2'])
})
