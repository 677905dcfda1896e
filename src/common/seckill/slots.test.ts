import { expect, test } from 'vitest'
import { closedReason, momentsOf } from './slots'

const at = (time: string) => new Date(`2027-03-02T${time}`).getTime() / 1000
const tenToTwelve = { seckill_start_time: 10 * 3600, seckill_end_time: 12 * 3600 }

test.each([
  ['is closed a second before it begins', '09:59:59', tenToTwelve, '限时秒杀活动还未开始'],
  ['is open from its first second', '10:00:00', tenToTwelve, undefined],
  ['is open to its last second', '11:59:59', tenToTwelve, undefined],
  ['is closed when it has ended', '12:00:00', tenToTwelve, '限时秒杀活动已结束'],
  ['of no length is never open', '00:00:00', { seckill_start_time: 0, seckill_end_time: 0 }, '限时秒杀活动已结束'],
])('a slot %s', (_, time, slot, reason) => {
  expect(closedReason(slot, at(time))).toBe(reason)
})

test('tomorrow\'s slot is a day later', () => {
  expect(momentsOf(tenToTwelve, at('22:00:00'), true).begins - at('22:00:00')).toBe(12 * 3600)
})
