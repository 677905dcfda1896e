// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import Payment from './Payment.vue'
import QxPayment from './QxPayment.vue'

let shop: ScriptedShop
beforeEach(() => {
  shop = scriptShop()
  Object.assign(globalThis.shellScript!, { requestPayment: () => new Promise(() => {}) })
  Object.assign(shop.answers, {
    '/api/pay/type': () => ({ pay_type: 'wechatpay' }),
    '/api/pay/info': ({ out_trade_no }: { out_trade_no: string }) => ({ out_trade_no, pay_money: '12.00', pay_status: 0 }),
    '/api/pay/status': () => ({ pay_status: 0 }),
    '/api/pay/pay': () => ({ data: { package: 'prepay' } }),
  })
  logIn(7)
})

async function confirm() {
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent === '确认支付')!.click()
  await flushPromises()
}
/** The serials for which the shop was asked to take money. */
const paid = () => shop.asked.filter(({ path }) => path === '/api/pay/pay').map(({ fields }) => fields.out_trade_no)

test('a serial that the shop refuses, since the platform knows another amount for it, is replaced before the next confirmation', async () => {
  const { view } = placeOnPage(Payment)
  shop.answers['/api/pay/pay'] = ({ out_trade_no }) => out_trade_no === 'S1' ? refuse('支付金额已变化') : { data: { package: 'prepay' } }
  shop.answers['/api/pay/resetpay'] = () => 'S2'
  await view.vm.getPayInfo('S1')
  await confirm()
  await confirm()
  expect(paid()).toEqual(['S1', 'S2'])
})

test('a member who confirms again, since his bill was long in coming, pays one of the two', async () => {
  const { view } = placeOnPage(QxPayment, { props: { payMoney: 12 } })
  for (const tooLong of [true, false]) {
    await view.vm.open()
    await flushPromises()
    await confirm()
    if (tooLong) view.vm.abort()
  }
  await Promise.all([view.vm.getPayInfo('S1'), view.vm.getPayInfo('S2')])
  await flushPromises()
  expect(paid()).toEqual(['S1'])
})
