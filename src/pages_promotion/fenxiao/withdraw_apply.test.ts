// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import WithdrawalPage from './withdraw_apply.vue'

const APPLY = '/fenxiao/api/withdraw/apply'

let shop: ScriptedShop
let account: string
let rules: object
let types: object
let bank: object | null

beforeEach(() => {
  localStorage.clear()
  shop = scriptShop()
  logIn(7)
  account = '500.00'
  rules = { withdraw: '10.00', max: '200.00', withdraw_rate: '1' }
  types = { balance: '余额', bank: '银行卡' }
  bank = { withdraw_type: 'bank', bank_account: '6222', branch_bank_name: '工商银行', realname: '林知夏', mobile: '13700020002' }
  shop.answers['/fenxiao/api/withdraw/transferType'] = () => types
  shop.answers['/fenxiao/api/config/withdraw'] = () => rules
  shop.answers['/api/memberbankaccount/defaultinfo'] = () => bank
  shop.answers['/fenxiao/api/fenxiao/detail'] = () => ({ account })
  shop.answers['/fenxiao/api/withdraw/page'] = () => ({ list: [] })
  shop.answers[APPLY] = () => refuse('请联系客服')
})

async function open(query: Record<string, string> = {}) {
  const { view } = placeOnPage(WithdrawalPage, {}, { route: 'pages_promotion/fenxiao/withdraw_apply', query })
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
  ['500.00', '200.00', '最大提现金额为¥200.00', '200.01'],
  ['100.00', '200.00', '最大提现金额为¥100.00', '100.01'],
  ['500.00', '0.00', '最小提现金额为¥10.00，手续费为1%', '500.01'],
  ['-3.00', '0.00', '可提现佣金：¥-3.00', '10'],
])('a member with %s of commission, where %s is the limit, reads %s and can\'t withdraw %s', async (held, max, words, amount) => {
  account = held
  Object.assign(rules, { max })
  const { view, withdraw } = await open()
  expect(view.text()).toContain(words)
  expect([await withdraw(amount), shop.count(APPLY)]).toEqual(['提现金额超出可提现金额', 0])
})

test('an amount below the minimum is refused at once, but an amount of 0 is left to the shop', async () => {
  const { withdraw } = await open()
  expect([await withdraw(''), await withdraw('5'), shop.count(APPLY), await withdraw('0')])
    .toEqual(['请输入提现金额', '提现金额小于最低提现金额', 0, '请联系客服'])
})

test.each<[where: string, query: Record<string, string>, given: () => void, sent: object]>([
  ['the member\'s account', {}, () => {}, { transfer_type: 'bank', bank_name: '工商银行', account_number: '6222' }],
  ['the balance if the member has chosen it', { is_balance: '1' }, () => {}, { transfer_type: 'balance', bank_name: '余额', account_number: '6222' }],
  ['the balance if the member has no account', {}, () => (bank = null), { transfer_type: 'balance', bank_name: '余额', account_number: '' }],
  ['the balance if the shop doesn\'t pay out to such an account', {}, () => (types = { balance: '余额' }), { transfer_type: 'balance', bank_name: '余额' }],
])('commission goes to %s', async (_, query, given, sent) => {
  given()
  const { withdraw } = await open(query)
  await withdraw('20')
  expect(shop.sent(APPLY)).toMatchObject([{ apply_money: '20.00', ...sent }])
})
