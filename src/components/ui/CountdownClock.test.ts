// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import CountdownClock from './CountdownClock.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test.each([
  [{ day: '00' }, '01:09:05'],
  [{ day: '02' }, '02天01:09:05'],
  [{ day: '02', showColon: false }, '02天01时09分05秒'],
  [{ day: '02', showDay: false }, '49:09:05'],
])('with %j the clock reads %s', (props, text) => {
  expect(mount(CountdownClock, { props: { hour: '01', minute: '09', second: '05', ...props } }).text()).toBe(text)
})

test('the clock goes by the real time, reports the end once, and starts again when it gets new numbers', async () => {
  const clock = mount(CountdownClock, { props: { minute: '01' } })
  vi.setSystemTime(Date.now() + 50_000)
  await vi.advanceTimersByTimeAsync(1000)
  expect(clock.text()).toBe('00:00:09')
  await vi.advanceTimersByTimeAsync(20_000)
  expect([clock.text(), clock.emitted('timeup')?.length]).toEqual(['00:00:00', 1])
  await clock.setProps({ minute: '00', second: '02' })
  await vi.advanceTimersByTimeAsync(5000)
  expect(clock.emitted('timeup')).toHaveLength(2)
})
