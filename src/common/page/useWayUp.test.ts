// @vitest-environment happy-dom
import { nextTick } from 'vue'
import { afterEach, expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
import { useWayUp } from './useWayUp'

afterEach(() => void vi.useRealTimers())

test('the button to the top shows far down the page when the member scrolls up, and goes after a moment', async () => {
  vi.useFakeTimers()
  const { used: offered, page } = openPage(useWayUp)
  const seen = []
  for (const place of [2000, 1900, 1950, 1800]) {
    page.scrollTop = place
    await nextTick()
    seen.push(offered.value)
  }
  expect(seen).toEqual([false, true, false, true])
  vi.advanceTimersByTime(3000)
  expect(offered.value).toBe(false)
  page.scrollTop = 500
  await nextTick()
  expect(offered.value).toBe(false)
})
