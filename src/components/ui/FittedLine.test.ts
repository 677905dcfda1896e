// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import FittedLine from './FittedLine.vue'

test('a sum that is longer than its line shrinks, and has its full size again once it fits', async () => {
  globalThis.shellScript = { onSizeChange: (_: Element, listener: () => void) => (listener(), () => {}) }
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(200)
  vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockImplementation(function (this: HTMLElement) { return this.textContent.length * 50 })
  const sum = mount(FittedLine, { slots: { default: '12345.67' } })
  const zoom = () => sum.get<HTMLElement>('span > span').element.style.zoom
  expect(zoom()).toBe('0.5')
  sum.get('span > span').element.textContent = '3.00'
  sum.vm.$forceUpdate()
  await sum.vm.$nextTick()
  expect(zoom()).toBe('')
})
