// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { placeOnPage } from '@/testing/openPage'
import LongList from './LongList.vue'

test('of thousands of items those are drawn that the member has come near', async () => {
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
