// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getStorage } from '@/shell/phone/storage'
import { placeOnPage } from '@/testing/openPage'
import PopWindow from './PopWindow.vue'

beforeEach(() => {
  vi.useFakeTimers()
  globalThis.shellScript = { getImageInfo: async () => ({ width: 100, height: 200 }) }
})
afterEach(() => void vi.useRealTimers())

const windowOn = () => document.querySelector('img')
const close = () => document.querySelector('button')!.click()

async function open(count: number | string, given = {}) {
  const { view, hide } = placeOnPage(PopWindow, { props: { layout: '0DIY_VIEW_INDEX', popWindow: { imageUrl: 'a.jpg', count, ...given } } })
  await vi.advanceTimersByTimeAsync(499)
  expect(windowOn()).toBeNull()
  return { view, hide, wait: async () => { await vi.advanceTimersByTimeAsync(1); await flushPromises() } }
}

test('a window with a count of -1 never opens', async () => {
  await (await open(-1)).wait()
  expect(windowOn()).toBeNull()
})

test.each([[1, false], ['0', true]])('a window with a count of %s opens again after the member has closed it: %s', async (count, again) => {
  const { view, wait } = await open(count)
  await wait()
  close()
  expect(getStorage('0DIY_VIEW_INDEX_popwindow_count')).toBe(-1)
  await vi.advanceTimersByTimeAsync(1000)
  view.unmount()
  const next = await open(count)
  await next.wait()
  expect(windowOn() !== null).toBe(again)
})

test('a layout without the window closes it', async () => {
  const { view, wait } = await open(0)
  await wait()
  expect(windowOn()).not.toBeNull()
  await view.setProps({ popWindow: undefined })
  await vi.advanceTimersByTimeAsync(1000)
  expect(windowOn()).toBeNull()
})

test('the window doesn\'t open once the member has left the page', async () => {
  const { hide, wait } = await open(0)
  hide()
  await wait()
  expect(windowOn()).toBeNull()
})

test.each([
  [{ imgWidth: 200, imgHeight: '100' }, ['580', '290']],
  [{ imgWidth: '', imgHeight: '' }, ['410', '820']],
])('a picture with the size %j in the layout is drawn %j large', async (size, [width, height]) => {
  await (await open(0, size)).wait()
  expect(windowOn()!.style).toMatchObject({ width: expect.stringContaining(width!), height: expect.stringContaining(height!) })
})
