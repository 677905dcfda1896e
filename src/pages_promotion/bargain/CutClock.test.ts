// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import CutClock from './CutClock.vue'

afterEach(() => void vi.useRealTimers())

test('a clock that is drawn anew just when the cut ends still tells its end', async () => {
  vi.useFakeTimers({ now: 1_000_700 })
  const clock = mount(CutClock, { props: { end: 1010 } })
  vi.advanceTimersByTime(9_500)
  clock.vm.$forceUpdate()
  await nextTick()
  vi.advanceTimersByTime(500)
  expect(clock.emitted('timeup')).toHaveLength(1)
})
