// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { ref } from 'vue'
import { isNoted, newAttempt, note } from '@/common/payment/attempts'
import { useConsent } from '@/common/payment/consent'
import { openPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import type { PresaleOrderRecord } from '@/types/presale'
import { usePresaleActions } from './usePresaleActions'

const PAY = '/presale/api/order/payFinal'

test('a last payment that has risen since the member read it isn\'t paid from the balance', async () => {
  const shop = scriptShop()
  logIn(7)
  const order = { id: 4, order_status: 1, final_money: '30.00' } as PresaleOrderRecord
  Object.assign(shop.answers, {
    '/api/memberaccount/info': () => ({ balance: '100.00' }),
    '/presale/api/order/detail': () => ({ ...order, final_money: '50.00' }),
    [PAY]: () => 'S1',
  })
  const { used: { actions, consents } } = openPage(() => {
    const actions = usePresaleActions(() => {}, ref())
    return { actions, consents: useConsent(() => actions.payment.terms()) }
  })
  await actions.operation('orderPayFinal', order)
  actions.payment.onUseBalance()
  expect(await actions.payment.onConfirm(consents.give())).toBeUndefined()
  expect([shop.toasts, shop.count(PAY), actions.payment.balanceDeduct]).toEqual([['金额已更新，请确认后再试'], 0, '50.00'])
  expect(await actions.payment.onConfirm(consents.give())).toBe('S1')
})

test('a deposit that comes back because the member has asked for it isn\'t awaited as a second payment', async () => {
  const shop = scriptShop()
  logIn(7)
  globalThis.shellScript!.showModal = async () => ({ confirm: true })
  shop.answers['/presale/api/order/refundDeposit'] = () => null
  const cancelled = note({ ...newAttempt('presale goods 2'), out_trade_no: 'S1', pay_type: 'wechatpay', phone: 'ended' })
  note({ ...newAttempt('presale 4 deposit'), out_trade_no: 'S1', pay_type: 'alipay', phone: 'paid' })
  const atCheckout = note({ ...newAttempt('presale goods 3'), out_trade_no: 'S2', pay_type: 'wechatpay', phone: 'paid' })
  const { used: actions } = openPage(() => usePresaleActions(() => {}, ref()))
  await actions.operation('refundDeposit', { id: 4, presale_id: 3, order_status: 1 } as PresaleOrderRecord)
  expect([cancelled, atCheckout].map(isNoted)).toEqual([false, false])
})
