// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { getStorage } from '@/shell/phone/storage'
import { placeOnPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import Payment from './Payment.vue'
import QxPayment from './QxPayment.vue'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

let shop: ScriptedShop
beforeEach(() => {
  // What the client still waits for ends with the test.
  vi.useFakeTimers({ shouldAdvanceTime: true })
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

afterEach(() => void vi.useRealTimers())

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

test.each([
  ['the price', () => (shop.answers['/api/pay/info'] = ({ out_trade_no }) => ({ out_trade_no, pay_money: '19.00', pay_status: 0 }))],
  ['the balance', () => (shop.answers['/api/memberaccount/usablebalance'] = () => ({ usable_balance: '3.00' }))],
])('when %s has changed since the dialog opened, the member reads the new amount before paying it', async (_, changes) => {
  shop.answers['/api/pay/getBalanceConfig'] = () => ({ balance_show: 1 })
  shop.answers['/api/memberaccount/usablebalance'] = () => ({ usable_balance: '5.00' })
  const { view } = placeOnPage(Payment)
  await view.vm.getPayInfo('S1')
  await flushPromises()
  document.querySelector<HTMLElement>('[role=switch]')!.click()
  changes()
  await confirm()
  // The second of two quick taps was meant for the old amount.
  await confirm()
  expect([paid(), shop.toasts[0]]).toEqual([[], '支付金额已更新，请确认后再支付'])
  await vi.advanceTimersByTimeAsync(500)
  await confirm()
  expect(paid()).toEqual(['S1'])
})

test('a member who taps the words of the balance uses it, and reads how much of it', async () => {
  shop.answers['/api/pay/getBalanceConfig'] = () => ({ balance_show: 1 })
  shop.answers['/api/memberaccount/usablebalance'] = () => ({ usable_balance: '20.00' })
  const { view } = placeOnPage(Payment, { attachTo: document.body })
  await view.vm.getPayInfo('S1')
  await flushPromises()
  const words = [...document.querySelectorAll<HTMLElement>('label > span')].find(({ textContent }) => textContent.includes('余额抵扣'))!
  words.click()
  await flushPromises()
  expect(document.querySelector('.payment-amount')!.textContent).toMatch(/0\.00元\s*余额支付¥12\.00/)
})

test('while one order waits for the shop\'s answer, another can be paid, and a member who pays the first again is told to wait', async () => {
  const { view } = placeOnPage(Payment)
  const answers = shop.hold('/api/pay/pay')
  await view.vm.getPayInfo('S1')
  await confirm()
  await confirm()
  expect([paid(), shop.toasts]).toEqual([['S1'], ['支付处理中，请稍候…']])
  await view.vm.getPayInfo('S2')
  await confirm()
  expect(paid()).toEqual(['S1', 'S2'])
  // The late answer for the first order opens nothing.
  const phone = vi.fn(() => new Promise(() => {}))
  globalThis.shellScript!.requestPayment = phone
  answers[0]!({ data: { package: 'prepay' } })
  await flushPromises()
  expect(phone).not.toHaveBeenCalled()
})

test('a member who closes the dialog before the shop has answered sees no payment sheet; confirming again opens that of WeChat', async () => {
  const { view } = placeOnPage(Payment)
  const answers = shop.hold('/api/pay/pay')
  const phone = vi.fn(() => new Promise(() => {}))
  globalThis.shellScript!.requestPayment = phone
  await view.vm.getPayInfo('S1')
  await confirm()
  view.vm.close()
  answers[0]!({ data: { package: 'prepay' } })
  await flushPromises()
  expect([phone.mock.calls.length, shop.toasts]).toEqual([0, ['您已取消支付']])
  await view.vm.getPayInfo('S1')
  await confirm()
  answers[1]!({ data: { package: 'prepay' } })
  await flushPromises()
  expect(phone).toHaveBeenCalledExactlyOnceWith({ provider: 'wxpay', package: 'prepay' })
})

test.each([
  ['closes when the shop has closed the order meanwhile', -1, 1],
  ['stays when the order can still be paid', 0, 0],
])('after a refused payment the dialog %s', async (_, order_status, closings) => {
  shop.answers['/api/pay/info'] = ({ out_trade_no }) => ({ out_trade_no, pay_money: '12.00', pay_status: 0, order_id: 3 })
  shop.answers['/api/pay/pay'] = () => refuse('支付失败')
  shop.answers['/api/order/detail'] = () => ({ order_id: 3, order_status })
  const { view } = placeOnPage(Payment)
  await view.vm.getPayInfo('S1')
  await confirm()
  await flushPromises()
  expect([view.emitted('payFail')?.length, view.emitted('close')?.length ?? 0]).toEqual([1, closings])
})

test('while the balance can\'t be loaded, a member who uses it pays nothing, and reads why, not that the amount has changed', async () => {
  shop.answers['/api/pay/getBalanceConfig'] = () => ({ balance_show: 1 })
  shop.answers['/api/memberaccount/usablebalance'] = () => ({ usable_balance: '5.00' })
  const { view } = placeOnPage(Payment)
  await view.vm.getPayInfo('S1')
  await flushPromises()
  document.querySelector<HTMLElement>('[role=switch]')!.click()
  delete shop.answers['/api/memberaccount/usablebalance']
  await confirm()
  expect([paid(), shop.toasts]).toEqual([[], ['获取余额失败']])
})

test('if the shop refuses to tell the balance, the member reads why in the shop\'s own words', async () => {
  shop.answers['/api/memberaccount/usablebalance'] = () => refuse('余额账户已冻结')
  const { view } = placeOnPage(QxPayment, { props: { payMoney: '2.00', paySource: '', balanceOnly: true, onConfirm: vi.fn() } })
  view.vm.open()
  await flushPromises()
  expect([shop.toasts, document.querySelector('[role=dialog]')]).toEqual([['余额账户已冻结'], null])
})

test('a member whose order has become dearer as it was made is told before paying for it', async () => {
  const { view } = placeOnPage(Payment, { props: { expectedMoney: '12.00' } })
  await view.vm.getPayInfo('S1')
  expect(shop.toasts).toEqual([])
  shop.answers['/api/pay/info'] = ({ out_trade_no }) => ({ out_trade_no, pay_money: '19.00', pay_status: 0 })
  await view.vm.getPayInfo('S2')
  expect(shop.toasts).toEqual(['支付金额已更新，请确认后再支付'])
})

/** A page that sells something: each confirmation makes a bill, which comes when the test says so. */
async function sell() {
  const bills: ((serial?: string) => void)[] = []
  const { view, leave } = placeOnPage(QxPayment, {
    props: { payMoney: 12, paySource: 'recharge', onConfirm: () => new Promise<string | undefined>(resolve => bills.push(resolve)) },
  })
  await flushPromises()
  async function buy() {
    await view.vm.open()
    await flushPromises()
    await confirm()
  }
  async function bill(place: number, serial?: string) {
    bills[place]!(serial)
    await flushPromises()
  }
  return { view, leave, bills, buy, bill }
}

test('a member who confirms again, since the bill was long in coming, pays one of the two', async () => {
  vi.useFakeTimers()
  const { buy, bill } = await sell()
  await buy()
  await vi.advanceTimersByTimeAsync(31_000)
  await buy()
  await bill(0, 'S1')
  await bill(1, 'S2')
  expect(paid()).toEqual(['S2'])
})

test('a member who has left before the bill came isn\'t asked on another page whether to pay its new amount', async () => {
  const { leave, buy, bill } = await sell()
  const question = vi.fn(async () => ({ confirm: true }))
  globalThis.shellScript!.showModal = question
  const waiting = shop.hold('/api/pay/info')
  await buy()
  await bill(0, 'S1')
  leave()
  waiting[0]!({ out_trade_no: 'S1', pay_money: '19.00', pay_status: 0 })
  await flushPromises()
  expect(question).not.toHaveBeenCalled()
})

test('an amount that changes on the page after the member has confirmed another one is read before it is paid', async () => {
  const { view, buy, bill } = await sell()
  const question = vi.fn(async () => ({ confirm: false }))
  globalThis.shellScript!.showModal = question
  shop.answers['/api/pay/info'] = () => ({ out_trade_no: 'S1', pay_money: '19.00', pay_status: 0 })
  await buy()
  await view.setProps({ payMoney: 19 })
  await bill(0, 'S1')
  expect([question.mock.calls.length, paid()]).toEqual([1, []])
})

test('if the page has made no bill, the member can confirm again at once', async () => {
  const { view, buy, bill } = await sell()
  await buy()
  await bill(0)
  expect(view.emitted('payFail')).toHaveLength(1)
  await buy()
  await bill(1, 'S2')
  expect(paid()).toEqual(['S2'])
})

test('a page that was left during a payment asks the member before it makes another bill, until it knows how that payment has ended', async () => {
  const question = vi.fn(async () => ({ confirm: false }))
  globalThis.shellScript!.showModal = question
  const { leave, buy, bill } = await sell()
  await buy()
  await bill(0, 'S1')
  leave()

  vi.useFakeTimers()
  const again = await sell()
  await again.buy()
  expect([again.bills.length, question.mock.calls.length]).toEqual([0, 1])
  shop.answers['/api/pay/status'] = () => ({ pay_status: 2 })
  await vi.advanceTimersByTimeAsync(2000)
  expect(getStorage('paySource')).toBe('recharge')
  expect(vi.mocked(redirectTo).mock.calls).toEqual([['/pages_tool/pay/result', { code: 'S1', paySource: 'recharge' }, 'redirectTo']])
})
