import { expect, test } from 'vitest'
import { hearServerTime, serverTime } from './serverClock'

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
