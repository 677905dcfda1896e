import { expect, test } from 'vitest'
import { setToken } from '@/store/state'
import { usePagedList } from './usePagedList'

/** A list whose pages arrive when the test says so: each letter is an item. */
function listAtHand() {
  const asked: { page: number, size: number, arrive(items?: string, page_count?: number): Promise<void>, fail(): Promise<void> }[] = []
  const settled = () => new Promise<void>(resolve => setTimeout(resolve))
  const list = usePagedList<{ id: string }>(({ page, page_size: size }) => new Promise((resolve, reject) => {
    asked.push({
      page, size,
      arrive: (items, page_count) => (resolve(items === undefined ? undefined : { list: [...items].map(id => ({ id })), page_count }), settled()),
      fail: () => (reject(new Error('offline')), settled()),
    })
  }), 'id', 2)
  return { list, asked, shown: () => list.items.map(({ id }) => id).join('') }
}

test('pages follow each other until a short one', async () => {
  const { list, asked, shown } = listAtHand()
  void list.restart()
  void list.more()
  expect(asked).toHaveLength(1)
  await asked[0]!.arrive('ab')
  void list.more()
  await asked[1]!.arrive('c')
  void list.more()
  expect(asked.map(({ page }) => page)).toEqual([1, 2])
  expect([shown(), list.ended, list.empty]).toEqual(['abc', true, false])
})

test('where the shop tells how many pages there are, neither a short page nor an empty one is the last', async () => {
  const { list, asked, shown } = listAtHand()
  void list.restart()
  for (const items of ['a', '', 'bc']) {
    await asked.at(-1)!.arrive(items, 3)
    void list.more()
  }
  expect([shown(), list.ended, asked.length]).toEqual(['abc', true, 3])

  void list.renew()
  for (const items of ['n', '', 'abc']) await asked.at(-1)!.arrive(items, 3)
  expect([shown(), list.page, list.ended]).toEqual(['nabc', 3, true])
})

test('a failed page is asked for again, not skipped', async () => {
  const { list, asked, shown } = listAtHand()
  void list.restart()
  await asked[0]!.arrive('ab')
  void list.more()
  await asked[1]!.fail()
  expect([shown(), list.failed, list.loading]).toEqual(['ab', true, false])
  void list.more()
  expect(asked[2]!.page).toBe(2)
})

test('a page of the former list is dropped, and the old items stay until the new ones arrive', async () => {
  const { list, asked, shown } = listAtHand()
  void list.restart()
  await asked[0]!.arrive('ab')
  void list.more()
  void list.restart()
  await asked[1]!.arrive('l')
  expect([shown(), list.loading]).toEqual(['ab', true])
  await asked[2]!.arrive('')
  expect([shown(), list.empty]).toEqual(['', true])
})

test('a member sees nothing of the list of the member before', async () => {
  const { list, asked, shown } = listAtHand()
  setToken('first')
  void list.restart()
  await asked[0]!.arrive('ho')
  void list.more()
  setToken('second')
  await asked[1]!.arrive('l')
  expect([shown(), asked[2]!.page]).toEqual(['', 1])
  await asked[2]!.arrive('m')
  expect(shown()).toBe('m')
})

test('a guest who logs in reads on in the same place', async () => {
  const { list, asked, shown } = listAtHand()
  setToken('')
  void list.restart()
  await asked[0]!.arrive('ab')
  setToken('member')
  void list.more()
  await asked[1]!.arrive('c')
  expect([asked[1]!.page, shown()]).toEqual([2, 'abc'])
})

test('a reply that ends the login is not asked for again', async () => {
  const { list, asked } = listAtHand()
  setToken('expired')
  void list.restart()
  setToken('')
  await asked[0]!.arrive('')
  expect([asked.length, list.empty]).toEqual([1, true])
})

test('an item that comes twice is listed once, and a page without anything new is the last', async () => {
  const { list, asked, shown } = listAtHand()
  void list.restart()
  await asked[0]!.arrive('ab')
  void list.more()
  await asked[1]!.arrive('bc')
  expect([shown(), list.ended]).toEqual(['abc', false])
  void list.more()
  await asked[2]!.arrive('bc')
  expect([shown(), list.ended]).toEqual(['abc', true])
})

test('a missing page counts as failed, not as empty', async () => {
  const { list, asked } = listAtHand()
  void list.restart()
  await asked[0]!.arrive()
  expect([list.failed, list.ended]).toEqual([true, false])
})

test('a renewed list loads all its pages behind what is shown, and once more for all calls meanwhile', async () => {
  const { list, asked, shown } = listAtHand()
  void list.renew()
  await asked[0]!.arrive('ab')
  void list.more()
  await asked[1]!.arrive('cd')

  for (let news = 0; news < 3; news++) void list.renew()
  await asked[2]!.arrive('na')
  expect([shown(), list.loading]).toEqual(['abcd', false])
  await asked[3]!.arrive('bc')
  expect([shown(), asked[4]!.page]).toEqual(['nabc', 1])
  await asked[4]!.fail()
  await asked[5]!.fail()
  expect([shown(), list.failed, list.renewing, asked.length]).toEqual(['nabc', false, false, 6])
})

test('a renewal that is asked for during another one ends with the newer list', async () => {
  const { list, asked, shown } = listAtHand()
  void list.renew()
  let seen = ''
  void list.renew().then(() => seen = shown())
  await asked[0]!.arrive('a')
  expect(seen).toBe('')
  await asked[1]!.arrive('b')
  expect(seen).toBe('b')
})

test.each([
  { shop: 'gives as many rows as it is asked for', now: 'nabcde', requests: ['1: 6'] },
  { shop: 'gives at most three rows at once', most: 3, now: 'nabcde', requests: ['1: 6', '2: 2', '3: 2'] },
  { shop: 'gives at most a page at once', most: 2, now: 'nabcde', requests: ['1: 6', '2: 2', '3: 2'] },
  { shop: 'has fewer rows than before', now: 'abc', requests: ['1: 6', '2: 2'] },
  { shop: 'has none any more', now: '', requests: ['1: 6'] },
  { shop: 'gives at most five rows at once, and says that more follow', most: 5, tells: true, now: 'nabcde', requests: ['1: 6', '3: 2'] },
  { shop: 'has pages of its own length', own: 3, now: 'nabcde', requests: ['1: 2', '2: 2', '3: 2'] },
  { shop: 'turns out to have pages of its own length', own: 5, before: 'ab', now: 'nopqrsab', requests: ['1: 4', '2: 2'] },
])('several pages are renewed together, and no row is missing when the shop $shop', async ({ most = 99, own, tells, before = 'abcde', now, requests }) => {
  let rows = before
  let asked: string[] = []
  const list = usePagedList<{ id: string }>(async ({ page, page_size }) => {
    asked.push(`${page}: ${page_size}`)
    const length = own ?? Math.min(most, page_size)
    return {
      list: [...rows.slice((page - 1) * length, page * length)].map(id => ({ id })),
      page_count: tells ? Math.ceil(rows.length / length) : undefined,
    }
  }, 'id', 2)
  while (!list.ended) await list.more()
  rows = now
  asked = []
  await list.renew()
  expect(asked).toEqual(requests)
  while (!list.ended) await list.more()
  expect(list.items.map(({ id }) => id).join('')).toBe(now)
})

test('pages that were renewed together are followed by the next one, whatever number of such long pages the shop tells', async () => {
  const { list, asked, shown } = listAtHand()
  void list.renew()
  await asked[0]!.arrive('ab', 3)
  void list.more()
  await asked[1]!.arrive('cd', 3)
  void list.renew()
  await asked[2]!.arrive('abcd', 2)
  void list.more()
  await asked[3]!.arrive('e', 3)
  expect(asked.slice(2).map(({ page, size }) => [page, size])).toEqual([[1, 4], [3, 2]])
  expect([shown(), list.ended]).toEqual(['abcde', true])
})

test('a shop that refuses so many rows at once gives them page by page, and isn\'t asked for more any longer', async () => {
  const { list, asked, shown } = listAtHand()
  void list.renew()
  await asked[0]!.arrive('ab')
  void list.more()
  await asked[1]!.arrive('cd')
  for (const refused of [true, false]) {
    const [before] = [asked.length, void list.renew()]
    if (refused) await asked[before]!.arrive()
    await asked.at(-1)!.arrive('na')
    await asked.at(-1)!.arrive('bc')
    expect(asked.slice(before).map(({ page, size }) => [page, size])).toEqual([...refused ? [[1, 4]] : [], [1, 2], [2, 2]])
    expect(shown()).toBe('nabc')
  }
})

test('a lost network is no reason to ask page by page from then on', async () => {
  const { list, asked, shown } = listAtHand()
  void list.renew()
  await asked[0]!.arrive('ab')
  void list.more()
  await asked[1]!.arrive('cd')
  void list.renew()
  await asked[2]!.fail()
  await asked[3]!.fail()
  expect([shown(), list.renewing]).toEqual(['abcd', false])
  void list.renew()
  await asked[4]!.arrive('nabc')
  expect([shown(), asked[4]!.size]).toEqual(['nabc', 4])
})

test('a page that was on its way while the list was renewed comes behind the new ones', async () => {
  const { list, asked, shown } = listAtHand()
  void list.renew()
  await asked[0]!.arrive('ab')
  void list.more()
  void list.renew()
  await asked[2]!.arrive('na')
  await asked[1]!.arrive('bc')
  expect([shown(), list.page]).toEqual(['nabc', 2])
})

test('a list that begins anew has no use for its former pages, renewed or not', async () => {
  const { list, asked, shown } = listAtHand()
  void list.renew()
  await asked[0]!.arrive('ab')
  void list.renew()
  void list.restart()
  await asked[1]!.arrive('ab')
  expect([shown(), list.page]).toEqual(['ab', 0])
  await asked[2]!.arrive('x')
  expect(shown()).toBe('x')
})
