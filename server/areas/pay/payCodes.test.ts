/*
 * Plays a member who shows pay codes and a till that charges them, through the shop's endpoints
 * and controls. Each test starts with 30 yuan of stored value and 20 yuan in the other balance.
 */
import { beforeEach, expect, test } from 'vitest'
import type { MemberPayCode } from '@/types/payment'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

let token: string
beforeEach(async () => {
  token = await shop.logIn('user')
  await shop.dev('memberaccount/adjust', { account_type: 'balance', amount: 30 })
  await shop.dev('memberaccount/adjust', { account_type: 'balance_money', amount: 20 })
})

const payCode = async () => (await shop.post<MemberPayCode>('/api/pay/memberpaycode', { token })).data.auth_code
const charge = (auth_code: string, amount: number) => shop.dev<{ pay_status?: number, error?: string }>('store/charge', { auth_code, amount })
const usable = async () => (await shop.post<{ usable_balance: string }>('/api/memberaccount/usablebalance', { token })).data.usable_balance

test('a pay code charges once, stored value first, and stays good for a smaller amount if the balance doesn\'t suffice', async () => {
  const code = await payCode()
  // One cent more than the 50 yuan held. A refused charge doesn't settle the bill, so the code
  // survives and can pay 40: 30 and 10, with 10 left over.
  expect((await charge(code, 50.01)).error).toBe('余额不足')
  expect(await charge(code, 40)).toMatchObject({ pay_status: 2, balance: '30.00', balance_money: '10.00' })
  expect((await charge(code, 5)).error).toContain('付款码已失效')
  expect(await usable()).toBe('10.00')
})

test('a new pay code ends the earlier one', async () => {
  // The codes are fetched one after the other, so the second replaces the first.
  const [earlier, code] = [await payCode(), await payCode()]
  expect((await charge(earlier, 5)).error).toContain('付款码已失效')
  await charge(code, 5)
  expect(await usable()).toBe('45.00')
})
