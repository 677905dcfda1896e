// @vitest-environment happy-dom
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { nextTick, reactive } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pageKey } from '@/shell/page'
import { setAddonIsExist, setInitStatus } from '@/store/state'
import { HOME, redirectTo } from './navigation'
import { useAddonGate } from './useAddonGate'

vi.mock('./navigation', () => ({ HOME: 'home', redirectTo: vi.fn() }))
const showToast = vi.fn()

function open() {
  const page = reactive({ shown: true })
  const view = mount({ setup: () => (useAddonGate('blindbox', '商家未开启盲盒'), () => null) }, {
    global: { provide: { [pageKey as symbol]: page } },
  })
  return { page, view }
}
async function after(milliseconds: number) {
  vi.advanceTimersByTime(milliseconds)
  await nextTick()
}

enableAutoUnmount(afterEach)
beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(redirectTo).mockClear()
  showToast.mockClear()
  globalThis.shellScript = { showToast }
  setInitStatus(true)
  setAddonIsExist({ blindbox: 0 })
})
afterEach(() => void vi.useRealTimers())

test('a page whose add-on is off says so and goes home', async () => {
  open()
  await after(999)
  expect(showToast).not.toHaveBeenCalled()
  await after(1)
  expect(showToast).toHaveBeenCalledWith({ title: '商家未开启盲盒', mask: true, duration: 2000 })
  await after(1999)
  expect(redirectTo).not.toHaveBeenCalled()
  await after(1)
  expect(redirectTo).toHaveBeenCalledWith(HOME)
})

test('before the site configuration has come nobody is sent away', async () => {
  setInitStatus(false)
  open()
  await after(5000)
  expect(showToast).not.toHaveBeenCalled()
  setAddonIsExist({ blindbox: 1 })
  setInitStatus(true)
  await after(5000)
  expect(showToast).not.toHaveBeenCalled()
})

test('who has left the page stays where he is', async () => {
  const { page, view } = open()
  await after(1000)
  page.shown = false
  await after(0)
  await after(5000)
  expect(redirectTo).not.toHaveBeenCalled()
  page.shown = true
  await after(0)
  view.unmount()
  await after(5000)
  expect(redirectTo).not.toHaveBeenCalled()
})
