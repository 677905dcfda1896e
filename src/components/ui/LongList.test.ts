// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { placeOnPage } from '@/testing/openPage'
import LongList from './LongList.vue'

test('of thousands of items, only those near the member\'s place are drawn', async () => {
  let near = () => {}
  globalThis.shellScript = { onSight: (_: Element, listener: () => void) => (near = listener, () => {}) }
  const { view } = placeOnPage(LongList, {
    props: { items: Array.from({ length: 1500 }, (_, at) => at) },
    slots: { default: ({ near }: { near: readonly unknown[] }) => near.length },
  })
  expect(view.text()).toBe('30')
  near()
  await nextTick()
  expect(view.text()).toBe('60')
})
