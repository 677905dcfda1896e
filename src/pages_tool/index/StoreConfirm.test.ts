// @vitest-environment happy-dom
import { nextTick, shallowReactive } from 'vue'
import { expect, test } from 'vitest'
import type { StoreChoice } from '@/common/stores/useStoreChoice'
import { placeOnPage } from '@/testing/openPage'
import StoreConfirm from './StoreConfirm.vue'

test('the question shows as soon as its code has loaded, until the member answers it', async () => {
  const choice = shallowReactive({ asking: true, nearestStore: { store_name: '西湖店' } }) as unknown as StoreChoice
  placeOnPage(StoreConfirm, { props: { choice } })
  await nextTick()
  expect(document.body.textContent).toContain('西湖店')
  choice.asking = false
  await nextTick()
  expect(document.querySelector('.popup-panel')).toBeNull()
})
