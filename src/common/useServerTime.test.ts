import { afterEach, expect, test, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { serverTime } from './serverClock'
import { useServerTime } from './useServerTime'

afterEach(() => void vi.useRealTimers())

test('time moves on when the moment comes, also a later one', async () => {
  vi.useFakeTimers({ now: 1_000_000 })
  const scope = effectScope()
  const moment = ref(serverTime() + 10)
  const time = scope.run(() => useServerTime(() => moment.value))!
  moment.value += 60
  await nextTick()
  vi.advanceTimersByTime(69_000)
  expect(time.value).toBe(1000)
  vi.advanceTimersByTime(1000)
  expect(time.value).toBe(1070)
  moment.value += 10
  await nextTick()
  scope.stop()
  expect(vi.getTimerCount()).toBe(0)
})
