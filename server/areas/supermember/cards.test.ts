import { expect, test } from 'vitest'
import type { Member } from '@/types/member'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

const DAY = 86_400
const now = async () => (await shop.dev<{ seconds: number }>('clock/advance', { seconds: 0 })).seconds

test('the same card adds to the time that is left, another card replaces it, and a new card brings its gifts', async () => {
  const token = await shop.logIn('user')
  await shop.dev('memberaccount/adjust', { account: 'user', account_type: 'balance', amount: 1000 })
  const info = async () => (await shop.post<Member>('/api/member/info', { token })).data
  const buy = async (level_id: number, period_unit: string) => {
    const { data } = await shop.post<{ out_trade_no: string }>('/supermember/api/ordercreate/create', { token, level_id, period_unit })
    expect(await shop.post('/api/pay/pay', { token, ...data, is_balance: 1 })).toMatchObject({ data: { pay_success: true } })
    return info()
  }
  const { point } = await info()
  const daysLeft = async ({ level_expire_time }: Member) => Math.round((level_expire_time! - await now()) / DAY)

  const opened = await buy(8, 'month')
  expect([opened.member_level_name, await daysLeft(opened), opened.point - point]).toEqual(['尊享会员', 30, 300])
  const renewed = await buy(8, 'month')
  expect([await daysLeft(renewed), renewed.point - point]).toEqual([60, 300])
  const other = await buy(7, 'week')
  expect([other.member_level_name, await daysLeft(other)]).toEqual(['畅玩会员', 7])

  await shop.dev('clock/advance', { seconds: 8 * DAY })
  expect(await info()).toMatchObject({ member_level_name: '普通会员', member_level_type: 0, level_expire_time: 0 })
})

test('a week\'s card that comes with an order paid late doesn\'t replace a year\'s card', async () => {
  const token = await shop.logIn('user')
  await shop.dev('memberaccount/adjust', { account: 'user', account_type: 'balance', amount: 1000 })
  const order = await shop.order(token, '', { sku_id: 1011, is_open_card: 1, member_card_unit: 'week' })
  if (typeof order === 'string') throw new Error(order)
  const { data } = await shop.post<{ out_trade_no: string }>('/supermember/api/ordercreate/create', { token, level_id: 8, period_unit: 'year' })
  await shop.post('/api/pay/pay', { token, ...data, is_balance: 1 })
  const held = async () => {
    const { member_level_name, level_expire_time } = (await shop.post<Member>('/api/member/info', { token })).data
    return [member_level_name, level_expire_time]
  }
  const before = await held()
  await order.pay()
  expect([before[0], await held()]).toEqual(['尊享会员', before])
})

test('the balance can\'t pay for a recharge, but it can pay for an escort\'s deposit', async () => {
  const recharge = async (account: string, recharge_id: number) => {
    const token = await shop.logIn(account)
    const { data: out_trade_no } = await shop.post<string>('/memberrecharge/api/ordercreate/create', { token, recharge_id })
    return (await shop.post('/api/pay/pay', { token, out_trade_no, is_balance: 1 })).code
  }
  expect([await recharge('user', 1), await recharge('escort', 11)]).toEqual([-1, 0])
})
