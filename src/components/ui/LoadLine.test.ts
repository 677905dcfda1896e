// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import LoadLine from './LoadLine.vue'

test.each([
  [{ failed: true }, 1],
  [{ failed: true, loading: true }, 0],
  [{}, 0],
])('when the network is back, a line with %j tries again %i times', (props, times) => {
  const line = mount(LoadLine, { props })
  window.dispatchEvent(new Event('online'))
  expect(line.emitted('retry') ?? []).toHaveLength(times)
  line.unmount()
})
