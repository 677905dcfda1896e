import { effectScope, type EffectScope } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { lost, type Reply } from '../ask'
import { useSmsCode } from './useSmsCode'

const whenIdle = vi.fn()
const accepted = async (): Promise<Reply<{ key: string }>> => ({ outcome: 'accepted', code: 0, message: '', data: { key: 'k' } })

let page: EffectScope
const open = () => page.run(() => useSmsCode(whenIdle))!

beforeEach(() => {
  page = effectScope()
  vi.useFakeTimers()
  whenIdle.mockClear()
  globalThis.shellScript = { showToast: () => {} }
})
afterEach(() => void vi.useRealTimers())

test('after a code the next one waits for 120 ticks', async () => {
  const sms = open()
  expect(await sms.send(accepted)).toBe('k')
  const second = vi.fn(accepted)
  vi.advanceTimersByTime(119_000)
  expect(await sms.send(second)).toBeUndefined()
  expect([sms.seconds, sms.waiting, second.mock.calls.length, whenIdle.mock.calls.length]).toEqual([1, true, 0, 0])
  vi.advanceTimersByTime(1000)
  expect([sms.seconds, sms.waiting, vi.getTimerCount(), whenIdle.mock.calls.length]).toEqual([120, false, 0, 1])
})

test('the wait goes on while the phone sleeps', async () => {
  const sms = open()
  await sms.send(accepted)
  vi.setSystemTime(Date.now() + 100_000)
  vi.advanceTimersByTime(1000)
  expect([sms.seconds, sms.waiting]).toEqual([19, true])
  vi.setSystemTime(Date.now() + 60_000)
  vi.advanceTimersByTime(1000)
  expect(sms.waiting).toBe(false)
})

test.each<[string, Reply<never>]>([
  ['refused', { outcome: 'refused', code: -1, message: '验证码错误', detail: null, told: false }],
  ['unanswered', lost],
])('a request that is %s leaves no wait, also when the count began with the tap', async (_, reply) => {
  const sms = open()
  expect(await sms.send(async () => (sms.start(), reply))).toBeUndefined()
  expect([sms.seconds, sms.waiting, vi.getTimerCount(), whenIdle.mock.calls.length]).toEqual([120, false, 0, 1])
})

test('no count-down outlives its page, not even for a late reply', async () => {
  const sms = open()
  const sending = sms.send(accepted)
  page.stop()
  await sending
  expect([vi.getTimerCount(), whenIdle.mock.calls.length]).toEqual([0, 0])
})
