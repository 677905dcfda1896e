import { expect, test } from 'vitest'
import { setToken } from '@/store/state'
import { usePagedList } from './usePagedList'

/** A list whose pages arrive when the test says so. */
function listAtHand(size = 2) {
  const asked: { page: number, arrive(...items: string[]): Promise<void>, fail(): Promise<void> }[] = []
  const settled = () => new Promise<void>(resolve => setTimeout(resolve))
  const list = usePagedList<string>(({ page }) => new Promise((resolve, reject) => {
    asked.push({
      page,
      arrive: (...items) => (resolve(items), settled()),
      fail: () => (reject(new Error('offline')), settled()),
    })
  }), size)
  return { list, asked }
}

test('pages follow each other until a short one', async () => {
  const { list, asked } = listAtHand()
  void list.restart()
  void list.more()
  expect(asked).toHaveLength(1)
  await asked[0]!.arrive('a', 'b')
  void list.more()
  await asked[1]!.arrive('c')
  void list.more()
  expect(asked.map(({ page }) => page)).toEqual([1, 2])
  expect([list.items, list.ended, list.empty]).toEqual([['a', 'b', 'c'], true, false])
})

test('a failed page is asked for again, not skipped', async () => {
  const { list, asked } = listAtHand()
  void list.restart()
  await asked[0]!.arrive('a', 'b')
  void list.more()
  await asked[1]!.fail()
  expect([list.items, list.failed, list.loading]).toEqual([['a', 'b'], true, false])
  void list.more()
  expect(asked[2]!.page).toBe(2)
})

test('a page of the former list is dropped, and the old items stay until the new ones arrive', async () => {
  const { list, asked } = listAtHand()
  void list.restart()
  await asked[0]!.arrive('a', 'b')
  void list.more()
  void list.restart()
  await asked[1]!.arrive('late')
  expect([list.items, list.loading]).toEqual([['a', 'b'], true])
  await asked[2]!.arrive()
  expect([list.items, list.empty]).toEqual([[], true])
})

test('a member sees nothing of the one before him', async () => {
  const { list, asked } = listAtHand()
  setToken('first')
  void list.restart()
  await asked[0]!.arrive('his', 'order')
  void list.more()
  setToken('second')
  await asked[1]!.arrive('late')
  expect([list.items, asked[2]!.page]).toEqual([[], 1])
  await asked[2]!.arrive('mine')
  expect(list.items).toEqual(['mine'])
})

test('a guest who logs in reads on where he was', async () => {
  const { list, asked } = listAtHand()
  setToken('')
  void list.restart()
  await asked[0]!.arrive('a', 'b')
  setToken('member')
  void list.more()
  await asked[1]!.arrive('c')
  expect([asked[1]!.page, list.items]).toEqual([2, ['a', 'b', 'c']])
})

test('a reply that ends the login is not asked for again', async () => {
  const { list, asked } = listAtHand()
  setToken('expired')
  void list.restart()
  setToken('')
  await asked[0]!.arrive()
  expect([asked.length, list.empty]).toEqual([1, true])
})
