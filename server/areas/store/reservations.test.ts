import { beforeEach, expect, test } from 'vitest'
import type { Reservation } from '@/types/reservation'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

let tokens: Record<'user' | 'newbie', string>
beforeEach(async () => {
  await shop.dev('clock/set', { time: '2027-03-01T12:30:00+08:00' })
  tokens = { user: await shop.logIn('user'), newbie: await shop.logIn('newbie') }
})

/** Reserves a service on a Tuesday, with 阿澈 in the first store. */
const reserve = async (who: keyof typeof tokens, { sku_id = 1811, uid = 31, ...fields } = {} as Record<string, string | number>) =>
  (await shop.post('/store/api/reserve/addreserve', {
    token: tokens[who], goods: JSON.stringify([{ sku_id, uid }]), store_id: 1, date: '2027-03-02', time: '10:00', remark: '靠窗', ...fields,
  })).message
const own = async (who: keyof typeof tokens, reserve_state = 'all') =>
  (await shop.post<{ list: Reservation[] }>('/store/api/reserve/lists', { token: tokens[who], reserve_state })).data.list

test('a time can be reserved by one member; the same request again changes nothing, and a cancelled time is free', async () => {
  expect([await reserve('user'), await reserve('user')]).toEqual(['操作成功', '操作成功'])
  const [first, ...others] = await own('user')
  expect([first, others]).toMatchObject([{ reserve_state: 'wait_confirm', remark: '靠窗', item: [{ username: '阿澈' }] }, []])
  expect(await reserve('newbie')).toBe('该时间已被预约，请选择其他时间')
  expect((await shop.post('/store/api/reserve/cancel', { token: tokens.newbie, reserve_id: first!.reserve_id })).code).toBeLessThan(0)
  await shop.post('/store/api/reserve/cancel', { token: tokens.user, reserve_id: first!.reserve_id })
  expect([await reserve('newbie'), (await own('newbie')).length, (await own('user', 'cancelled')).length]).toEqual(['操作成功', 1, 1])
})

test.each([
  ['a service that the store doesn\'t offer', { sku_id: 1831, store_id: 2, uid: 41 }, '该门店不提供此服务'],
  ['a servicer of another store', { uid: 41 }, '该服务人员不在此门店'],
  ['a closed weekday', { date: '2027-03-03' }, '该天不支持预约'],
  ['a time between two slots', { time: '10:30' }, '请选择时间段'],
  ['a time after the last slot', { time: '21:00' }, '请选择时间段'],
  ['a time that has passed', { date: '2027-03-01' }, '该时间已过，请重新选择'],
  ['a day beyond the plan', { date: '2027-06-07' }, '只能预约90天内的时间'],
  ['a time without a day', { date: '' }, '该天不支持预约'],
])('%s can\'t be reserved', async (_, fields, message) => {
  expect(await reserve('user', fields)).toBe(message)
  expect(await own('user')).toEqual([])
})

test('the store confirms a reservation and marks that the member came; then it can\'t be cancelled any more', async () => {
  await reserve('user')
  for (const step of ['confirm', 'arrived']) await shop.dev('reservation/advance', { step })
  const [{ reserve_id, reserve_state }] = await own('user') as [Reservation]
  expect(reserve_state).toBe('arrived_store')
  expect((await shop.post('/store/api/reserve/cancel', { token: tokens.user, reserve_id })).message).toBe('该预约已不能取消')
})
