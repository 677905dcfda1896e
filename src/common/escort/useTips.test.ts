// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { openPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import type { RewardRecord } from '@/types/reward'
import { stopEscortRewardRemind } from './tips'
import { useTips } from './useTips'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  stopEscortRewardRemind()
  vi.useRealTimers()
})

test('a tip that comes while another page lies above is celebrated once, when the member is back', async () => {
  const shop = scriptShop()
  logIn(7)
  shop.answers['/api/reward/remindCheck'] = ({ reset }) => ({ list: reset ? [] : [{ id: 1 } as RewardRecord], max_time: 9 })
  const seen: number[] = []
  const { show, hide } = openPage(() => useTips(ref(), ({ id }) => seen.push(id!)))
  await vi.advanceTimersByTimeAsync(1000)
  hide()
  await vi.advanceTimersByTimeAsync(30_000)
  expect([seen, shop.count('/api/reward/remindCheck')]).toEqual([[], 3])
  show()
  await vi.advanceTimersByTimeAsync(30_000)
  expect(seen).toEqual([1])
})
