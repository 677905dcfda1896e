import { expect, test } from 'vitest'
import { hearServerTime, isTimeInDoubt, serverTime } from './serverClock'

test('the server tells the time, and a reply that was long on its way does not set it back', () => {
  let phone = 1_000_000
  globalThis.shellScript = { now: () => phone }
  expect(serverTime()).toBe(1000)
  hearServerTime(undefined)
  hearServerTime(5000)
  expect(serverTime()).toBe(5000)
  phone += 3000
  hearServerTime(5001)
  expect(serverTime()).toBe(5003)
  phone += 3_600_000
  hearServerTime(5004)
  expect(serverTime()).toBe(5004)
})

test.each([['put on', 1_200_000], ['put back', -3_600_000]])('a phone\'s clock that is %s leaves the time in doubt until the server tells it', (_, shift) => {
  const phone = { now: 1_000_000, ticks: 0 }
  const pass = (time: number) => void (phone.now += time, phone.ticks += time)
  globalThis.shellScript = { now: () => phone.now, ticks: () => phone.ticks }
  hearServerTime(5000)
  pass(600_000)
  expect(isTimeInDoubt()).toBe(false)
  phone.now += shift
  serverTime()
  pass(1000)
  expect(isTimeInDoubt()).toBe(true)
  hearServerTime(5601)
  expect([isTimeInDoubt(), serverTime()]).toEqual([false, 5601])
})
