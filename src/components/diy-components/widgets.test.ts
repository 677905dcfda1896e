import { expect, test, vi } from 'vitest'
import { loadWidgets, widgetOf } from './widgets'

const KIND = 'FollowOfficialAccount'
const FILE = './DiyFollowOfficialAccount.vue'

test('the page leaves out a widget whose code hangs, and a later refresh loads it', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  let fail!: (reason: Error) => void
  const code = new Promise<object>((_, reject) => (fail = reject))
  // The code may fail before anybody waits for it, which must not count as an unhandled error.
  code.catch(() => {})
  vi.doMock(FILE, () => code)
  loadWidgets([KIND, 'Unheard'])
  expect([KIND, 'Unheard'].map(widgetOf)).toEqual([undefined, null])
  vi.advanceTimersByTime(4000)
  expect(widgetOf(KIND)).toBeNull()
  vi.useRealTimers()

  fail(new Error('offline'))
  vi.doUnmock(FILE)
  await vi.waitFor(() => {
    loadWidgets([KIND])
    expect(widgetOf(KIND)).toBeTruthy()
  })
})
