// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import WithdrawalPage from './apply_withdrawal.vue'

const ACCOUNT = '/api/memberbankaccount/defaultinfo'
const APPLY = '/api/memberwithdraw/apply'

let shop: ScriptedShop
let config: object

beforeEach(() => {
  localStorage.clear()
  shop = scriptShop()
  logIn(7)
  config = { is_use: 1, min: '0.50', max: '500.00', rate: '3' }
  shop.answers['/api/memberwithdraw/info'] = () => ({ config, member_info: { balance_money: '1000.00' } })
  shop.answers[ACCOUNT] = () =>
    ({ withdraw_type: 'bank', bank_account: '6222', branch_bank_name: '工商银行', realname: '林知夏', mobile: '13700020002' })
  shop.answers['/api/memberwithdraw/page'] = () => ({ list: [] })
  shop.answers[APPLY] = () => refuse('今日已达上限')
})

async function open() {
  const { view } = placeOnPage(WithdrawalPage, {}, { route: 'pages_tool/member/apply_withdrawal' })
  await flushPromises()
  return {
    view,
    async withdraw(amount: string) {
      await view.get('input').setValue(amount)
      await view.get('.main-button').trigger('click')
      await flushPromises()
      return shop.toasts.at(-1)
    },
  }
}

test.each([
  ['10.55', '3', '预计手续费：¥0.32，预计到账：¥10.23'],
  ['0.5', '1', '预计手续费：¥0.01，预计到账：¥0.49'],
  ['20', '100', '预计手续费：¥20.00，预计到账：¥0.00'],
])('a withdrawal of %s at a fee of %s per cent reads "%s"', async (amount, rate, words) => {
  Object.assign(config, { rate })
  const { view } = await open()
  await view.get('input').setValue(amount)
  expect(view.get('.withdraw-terms').text()).toContain(words)
})

test('a wrong amount is reported at once, but the shop decides how much is too much for one withdrawal', async () => {
  const { withdraw } = await open()
  expect([await withdraw('0.00'), await withdraw('1000.01'), await withdraw('0.49')])
    .toEqual(['请输入提现金额', '提现金额超出可提现金额', '提现金额小于最低提现金额'])
  expect([shop.count(APPLY), await withdraw('800')]).toEqual([0, '今日已达上限'])
  expect(shop.sent(APPLY)).toMatchObject([{
    apply_money: '800.00', transfer_type: 'bank', realname: '林知夏', mobile: '13700020002', bank_name: '工商银行', account_number: '6222', applet_type: '0',
  }])
})

test('a member whose account the shop doesn\'t name can add one, and see their withdrawals', async () => {
  shop.answers[ACCOUNT] = () => refuse('暂无账户')
  const { view, withdraw } = await open()
  expect(view.text()).toMatch(/请添加提现方式.*提现记录/s)
  expect(await withdraw('')).toBe('请先添加提现方式')
})

test.each([['', -10087], ['在线交税', -1]])('a member who owes tax is led to pay it (the shop says "%s" with the code %i)', async (message, code) => {
  shop.answers[APPLY] = () => refuse(message, code, 'T5')
  const { withdraw } = await open()
  await withdraw('100')
  expect(shop.toasts).toContain('您需要缴纳上个月的税费')
  expect(shop.sent('/api/pay/info')).toMatchObject([{ out_trade_no: 'T5' }])
})
