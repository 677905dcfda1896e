import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getStorage } from '@/shell/phone/storage'
import type { RewardRecord } from '@/types/reward'
import { onRewardReceived, pollOnce, resumeEscortRewardRemind, stopEscortRewardRemind } from './tips'
import { logIn, logOut, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'

const CHECK = '/api/reward/remindCheck'
let shop: ScriptedShop
let vibrations: number

/** The next poll brings these, whatever it asks for. */
const bring = (...ids: number[]) => {
  shop.answers[CHECK] = ({ reset }) => reset ? { max_time: 50 } : { list: ids.map(id => ({ id }) as RewardRecord), max_time: 60 }
}
const after = (time: number) => vi.advanceTimersByTimeAsync(time)

beforeEach(async () => {
  vi.useFakeTimers()
  shop = scriptShop()
  vibrations = 0
  globalThis.shellScript!.vibrate = (async () => { vibrations++ }) as never
  logIn(7)
  bring()
  resumeEscortRewardRemind()
  await after(0)
})
afterEach(() => {
  stopEscortRewardRemind()
  vi.useRealTimers()
})

function listen() {
  const seen: number[] = []
  return { seen, leave: onRewardReceived(({ id }) => seen.push(id!)) }
}

test('tips come one after the other, each once', async () => {
  const { seen, leave } = listen()
  bring(1, 2, 3)
  await after(14_999)
  expect(seen).toEqual([])
  await after(1)
  expect([seen, vibrations]).toEqual([[1], 1])
  await after(3199)
  expect(seen).toEqual([1])
  await after(1)
  expect(seen).toEqual([1, 2])
  await after(15_000)
  leave()
  expect([seen, vibrations, getStorage('escort_reward_last_time')]).toEqual([[1, 2, 3], 1, 60])
  expect(shop.asked.map(({ fields }) => fields.last_time)).toEqual(['0', '50', '60'])
})

test('tips that no page has shown wait for the next page: the newest five', async () => {
  bring(1, 2, 3, 4, 5, 6, 7)
  await pollOnce()
  await after(25_000)
  const { seen, leave } = listen()
  await after(599)
  expect(seen).toEqual([])
  await after(1 + 4 * 3200)
  leave()
  expect(seen).toEqual([3, 4, 5, 6, 7])
})

test('in the background tips wait for the client to come back', async () => {
  const { seen, leave } = listen()
  let inFront = false
  globalThis.shellScript!.inForeground = () => inFront
  bring(1)
  await after(60_000)
  expect(seen).toEqual([])
  inFront = true
  resumeEscortRewardRemind()
  await after(0)
  leave()
  expect(seen).toEqual([1])
})

test('tips of one login never show up in the next, which begins at its own newest tip', async () => {
  const { seen, leave } = listen()
  bring(1, 2)
  await pollOnce()
  logOut()
  resumeEscortRewardRemind()
  await after(60_000)
  const asked = shop.count(CHECK)

  logIn(8)
  delete shop.answers[CHECK]
  resumeEscortRewardRemind()
  await after(14_999)
  bring(1)
  await after(1)
  expect([seen, shop.count(CHECK) - asked]).toEqual([[1], 2])
  await after(15_000)
  leave()
  expect(seen).toEqual([1, 1])
  expect(shop.asked.slice(-2).map(({ fields }) => [fields.last_time, fields.reset])).toEqual([['0', '1'], ['50', undefined]])
})

test('nothing is polled for a member who is no escort', async () => {
  logIn(9, { member_type: 0 })
  const asked = shop.count(CHECK)
  resumeEscortRewardRemind()
  await pollOnce()
  await after(60_000)
  expect(shop.count(CHECK)).toBe(asked)
})
