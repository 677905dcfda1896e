// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ShellFailure } from '@/shell/failure'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import RewardGiftPanel from './RewardGiftPanel.vue'

const CREATE = '/api/reward/create'
const phone = vi.fn<() => Promise<unknown>>()
let shop: ScriptedShop
let pay_status = 0

beforeEach(() => {
  vi.useFakeTimers()
  phone.mockReset()
  pay_status = 0
  shop = scriptShop()
  shop.answers['/api/reward/giftList'] = () => [{ id: 1, name: '玫瑰花', price: '5.20', image: '' }]
  shop.answers[CREATE] = () => ({ out_trade_no: `S${shop.count(CREATE)}`, order_no: `DS${shop.count(CREATE)}` })
  shop.answers['/api/pay/info'] = ({ out_trade_no }) => ({ out_trade_no, pay_money: '5.20', pay_status: 0 })
  shop.answers['/api/pay/pay'] = () => ({ data: { package: 'prepay' } })
  shop.answers['/api/pay/status'] = () => ({ pay_status })
  Object.assign(globalThis.shellScript!, { requestPayment: phone, inForeground: () => true })
  logIn(7)
})
afterEach(() => void vi.useRealTimers())

async function open() {
  const { view, leave } = placeOnPage(RewardGiftPanel, { props: { escortMemberId: 2, goodsId: 301, escortName: '沈知意' } })
  await flushPromises()
  async function tip() {
    await view.get('.reward-grid button').trigger('click')
    await vi.advanceTimersByTimeAsync(400)
    document.querySelector<HTMLElement>('.reward-question .main-button')?.click()
    await vi.advanceTimersByTimeAsync(400)
  }
  return { view, tip, leave }
}

test('a paid tip is celebrated, and the member can give the next one', async () => {
  phone.mockImplementation(async () => void (pay_status = 2))
  const { view, tip } = await open()
  await tip()
  expect(view.emitted('rewardSuccess')).toEqual([[{ order_no: 'DS1', gift_name: '玫瑰花', price: '5.20' }]])
  expect(document.querySelector('.stage')?.textContent).toContain('打赏成功')
  await vi.advanceTimersByTimeAsync(2800)
  pay_status = 0
  await tip()
  expect(view.emitted('rewardSuccess')).toHaveLength(2)
})

test('a gift whose price has risen is ordered only after the member has read the new price', async () => {
  phone.mockImplementation(async () => void (pay_status = 2))
  const { view, tip } = await open()
  shop.answers['/api/reward/giftList'] = () => [{ id: 1, name: '玫瑰花', price: '52.00', image: '' }]
  shop.answers['/api/pay/info'] = ({ out_trade_no }) => ({ out_trade_no, pay_money: '52.00', pay_status: 0 })
  await tip()
  expect([shop.toasts, shop.count(CREATE), view.get('.reward-grid b').text()]).toEqual([['价格已更新，请确认后再试'], 0, '¥52.00'])
  await vi.advanceTimersByTimeAsync(500)
  await tip()
  expect(view.emitted('rewardSuccess')).toMatchObject([[{ price: '52.00' }]])
})

test.each([
  new ShellFailure('requestPayment:fail cancel', { cancelled: true }), new ShellFailure('requestPayment:fail user cancelled'),
])('a member who cancels is told so, and no tip is given: %s', async failure => {
  phone.mockRejectedValue(failure)
  const { view, tip } = await open()
  await tip()
  expect([shop.toasts, view.emitted('rewardSuccess')]).toEqual([['已取消支付'], undefined])
})

test('a payment with an unknown result is looked up before another tip is ordered', async () => {
  phone.mockRejectedValue(new ShellFailure('requestPayment:fail timeout'))
  delete shop.answers['/api/pay/status']
  const { view, tip } = await open()
  await tip()
  expect(view.emitted('rewardSuccess')).toBeUndefined()
  pay_status = 2
  shop.answers['/api/pay/status'] = () => ({ pay_status })
  await tip()
  expect([shop.count(CREATE), view.emitted('rewardSuccess')?.length]).toEqual([1, 1])
})

test('a member who loads the page anew during a payment has to confirm before giving another tip', async () => {
  const question = vi.fn(async () => ({ confirm: false }))
  globalThis.shellScript!.showModal = question
  phone.mockImplementation(() => new Promise(() => {}))
  const { tip, leave } = await open()
  await tip()
  leave()
  const { view, tip: tipAgain } = await open()
  await tipAgain()
  expect([shop.count(CREATE), question.mock.calls.length]).toEqual([1, 1])
  pay_status = 2
  await vi.advanceTimersByTimeAsync(2000)
  expect(view.emitted('rewardSuccess')).toEqual([[{ order_no: 'DS1', gift_name: '玫瑰花', price: '5.20' }]])
  await tipAgain()
  expect(shop.count(CREATE)).toBe(2)
})
