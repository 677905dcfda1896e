// @vitest-environment happy-dom
import { nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setAddonIsExist, setInitStatus } from '@/store/state'
import { openPage } from '@/testing/openPage'
import { HOME, redirectTo } from './navigation'
import { useAddonGate } from './useAddonGate'

vi.mock('./navigation', () => ({ HOME: 'home', redirectTo: vi.fn() }))
const showToast = vi.fn()

const open = () => openPage(() => useAddonGate('blindbox', '商家未开启盲盒'))
async function after(milliseconds: number) {
  vi.advanceTimersByTime(milliseconds)
  await nextTick()
}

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

test('a member who has left the page isn\'t sent home', async () => {
  const { view, show, hide } = open()
  await after(1000)
  hide()
  await after(0)
  await after(5000)
  expect(redirectTo).not.toHaveBeenCalled()
  show()
  await after(0)
  view.unmount()
  await after(5000)
  expect(redirectTo).not.toHaveBeenCalled()
})
