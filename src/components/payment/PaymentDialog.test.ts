// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import Payment from './Payment.vue'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

test.each([
  ['covers the amount', '20.00', '请使用余额抵扣', ['S1']],
  ['doesn\'t cover it', '5.00', '请在支持支付的 App 中打开', []],
])('in a browser that reaches no platform, a member whose balance %s reads what to do before confirming', async (_, usable_balance, advice, paid) => {
  const shop = scriptShop()
  globalThis.shellScript!.takesPayments = () => false
  Object.assign(shop.answers, {
    '/api/pay/type': () => ({ pay_type: 'wechatpay' }),
    '/api/pay/info': () => ({ out_trade_no: 'S1', pay_money: '12.00', pay_status: 0 }),
    '/api/pay/getBalanceConfig': () => ({ balance_show: 1 }),
    '/api/memberaccount/usablebalance': () => ({ usable_balance }),
    '/api/pay/pay': () => ({ pay_success: 1 }),
  })
  logIn(7)
  const { view } = placeOnPage(Payment)
  await view.vm.getPayInfo('S1')
  await flushPromises()
  expect(document.querySelector('.pay-types-none')!.textContent).toBe(`当前浏览器无法使用微信支付${advice}`)

  const button = document.querySelector<HTMLButtonElement>('.payment-dialog .main-button')!
  expect(button.disabled).toBe(true)
  document.querySelector<HTMLElement>('[role=switch]')!.click()
  await flushPromises()
  button.click()
  await flushPromises()
  expect(shop.asked.filter(({ path }) => path === '/api/pay/pay').map(({ fields }) => fields.out_trade_no)).toEqual(paid)
})
