// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { placeOnPage } from '@/testing/openPage'
import { scriptShop } from '@/testing/scriptedShop'
import ClosedPage from './storeclose.vue'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

test('a member who has been led home from the closed shop isn\'t sent there again by a later answer', async () => {
  const waiting = scriptShop().hold('/api/site/status')
  const { show, leave } = placeOnPage(ClosedPage)
  show()
  await vi.waitFor(() => expect(waiting).toHaveLength(2))
  waiting[0]!(null)
  await flushPromises()
  expect(redirectTo).toHaveBeenCalledTimes(1)
  leave()
  waiting[1]!(null)
  await flushPromises()
  expect(redirectTo).toHaveBeenCalledTimes(1)
})
