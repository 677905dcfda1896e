import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const KIND = 'FollowOfficialAccount'
let widgets: typeof import('./widgets')

/** Its code is what `arrival` brings. */
const codeComes = (arrival: () => Promise<void>) => vi.doMock('./DiyFollowOfficialAccount.vue', async () => {
  await arrival()
  return { default: { name: 'follow' } }
})

beforeEach(async () => {
  vi.resetModules()
  widgets = await import('./widgets')
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
})
afterEach(() => void vi.useRealTimers())

test('the page goes on without a widget whose code hangs, and has it when it comes', async () => {
  let arrive!: () => void
  const arrival = new Promise<void>(resolve => (arrive = resolve))
  codeComes(() => arrival)
  widgets.loadWidgets([KIND, 'Unheard'])
  expect([KIND, 'Unheard'].map(widgets.widgetOf)).toEqual([undefined, null])
  vi.advanceTimersByTime(4000)
  expect(widgets.widgetOf(KIND)).toBeNull()
  arrive()
  await vi.waitFor(() => expect(widgets.widgetOf(KIND)).toMatchObject({ name: 'follow' }))
})

test('code that couldn\'t be had is sent for again', async () => {
  codeComes(() => Promise.reject(new Error('offline')))
  widgets.loadWidgets([KIND])
  await vi.waitFor(() => expect(widgets.widgetOf(KIND)).toBeNull())
  codeComes(() => Promise.resolve())
  widgets.loadWidgets([KIND])
  await vi.waitFor(() => expect(widgets.widgetOf(KIND)).toMatchObject({ name: 'follow' }))
})
