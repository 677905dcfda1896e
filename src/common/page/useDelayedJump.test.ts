// @vitest-environment happy-dom
import { nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ShellFailure } from '@/shell/failure'
import { openPage } from '@/testing/openPage'
import { useBusy } from '../useBusy'
import { useDelayedJump } from './useDelayedJump'

const go = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  go.mockClear()
})
afterEach(() => void vi.useRealTimers())

test('a member who leaves the page in time isn\'t taken along', async () => {
  const covered = openPage(useDelayedJump)
  void covered.used(go, 1500)
  covered.hide()
  await nextTick()
  const closed = openPage(useDelayedJump)
  void closed.used(go, 1500)
  closed.view.unmount()
  // The reply that causes the jump comes when the member has left the page.
  await covered.used(go)
  vi.advanceTimersByTime(5000)
  expect(go).not.toHaveBeenCalled()
})

test('a busy guard holds until the page has been left, or until it is clear that the page stays open', async () => {
  const { used: jump, show, hide } = openPage(useDelayedJump)
  const { busy, once } = useBusy()
  void once(() => jump(go, 1500))
  await vi.advanceTimersByTimeAsync(4000)
  expect([go.mock.calls.length, busy.value]).toEqual([1, true])
  hide()
  await vi.advanceTimersByTimeAsync(0)
  expect(busy.value).toBe(false)

  show()
  await nextTick()
  void once(() => jump(go))
  await vi.advanceTimersByTimeAsync(5000)
  expect([go.mock.calls.length, busy.value]).toEqual([2, false])
})

test('the guard lets one thing through at a time and opens again after a failure', async () => {
  const { busy, once } = useBusy()
  const work = vi.fn(() => Promise.reject(new ShellFailure('request:fail')))
  await Promise.all([once(work), once(work)])
  expect([work.mock.calls.length, busy.value]).toEqual([1, false])
  await expect(once(() => Promise.reject(new TypeError('a mistake of ours')))).rejects.toThrow('a mistake')
  expect(busy.value).toBe(false)
})
