// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openLogin } from '@/common/login/session'
import { leaveFor } from '@/common/page/navigation'
import { openPage } from '@/testing/openPage'
import { interrupt, logIn, logOut, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { StoreNote } from '@/types/notes'
import { useNote } from './useNote'
import { useNotes } from './useNotes'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), leaveFor: vi.fn() }))
vi.mock('@/common/login/session', async original => ({ ...await original<object>(), openLogin: vi.fn() }))

const PAGE = '/notes/api/notes/page'
const ADD = '/notes/api/record/add'
const IS_LIKED = '/notes/api/record/isDianzan'

let shop: ScriptedShop
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.clearAllMocks()
  shop = scriptShop()
  logIn(7)
  shop.answers['/notes/api/notes/group'] = () => [{ group_id: 4, group_name: '开箱' }, { group_id: 5, group_name: '掌柜说' }]
})
afterEach(() => {
  logOut()
  vi.useRealTimers()
})

const note = (known: Partial<StoreNote> = {}) => ({ note_id: 3, is_dianzan: 0, dianzan_num: 2, ...known }) as StoreNote

async function openList(answer: () => unknown = () => ({ list: [note()] })) {
  shop.answers[PAGE] = answer
  const { used: notes, show } = openPage(useNotes)
  await flushPromises()
  return { notes, show, likes: () => notes.list.items.map(({ is_dianzan, dianzan_num }) => [is_dianzan, dianzan_num])[0] }
}

test('the first group is shown first; a member who comes back finds the same group, unless it is gone', async () => {
  const { notes, show } = await openList()
  notes.choose(5)
  await flushPromises()
  show()
  await flushPromises()
  expect([notes.groupId, shop.sent(PAGE).map(({ group_id }) => group_id)]).toEqual([5, ['4', '5', '5']])
  shop.answers['/notes/api/notes/group'] = () => [{ group_id: 6, group_name: '新品' }]
  show()
  await flushPromises()
  expect([notes.groupId, shop.sent(PAGE).at(-1)!.group_id]).toEqual([6, '6'])
})

test.each<[string, (() => unknown) | undefined, (() => unknown) | undefined, unknown[], number]>([
  ['given', () => 1, undefined, [1, 3], 0],
  ['refused', () => refuse('太快了'), undefined, [0, 2], 1],
  ['without effect', () => 0, undefined, [0, 2], 1],
  ['given, but unanswered', undefined, () => 1, [1, 3], 0],
  ['lost', undefined, () => 0, [0, 2], 1],
  ['answered by a gateway', interrupt, () => 1, [1, 3], 0],
])('a like that is %s shows as it is in the shop', async (_, add, isLiked, expected, toasts) => {
  const { notes, likes } = await openList()
  Object.assign(shop.answers, { [ADD]: add, [IS_LIKED]: isLiked })
  void notes.giveLike(notes.list.items[0]!)
  await flushPromises()
  expect([likes(), shop.toasts.length]).toEqual([expected, toasts])
})

test('a member who likes a note after the shop has ended the login can log in from there', async () => {
  const showModal = vi.fn(async () => ({ confirm: false }))
  Object.assign(globalThis.shellScript!, { showModal })
  const { notes } = await openList()
  shop.answers[ADD] = () => refuse('请先登录', -10009)
  void notes.giveLike(notes.list.items[0]!)
  await flushPromises()
  expect(showModal).toHaveBeenCalledWith(expect.objectContaining({ title: '登录态已过期，请重新登录' }))
})

test('a member who goes quickly down the list likes each note', async () => {
  const { notes } = await openList(() => ({ list: [note(), note({ note_id: 4 })] }))
  shop.hold(ADD)
  for (const item of notes.list.items) void notes.giveLike(item)
  await flushPromises()
  expect(shop.sent(ADD).map(({ note_id }) => note_id)).toEqual(['3', '4'])
})

test('the second of two quick taps on a heart does nothing, a later tap takes the like back', async () => {
  const { notes, likes } = await openList()
  Object.assign(shop.answers, { [ADD]: () => 1, '/notes/api/record/delete': () => 1 })
  const tap = () => notes.giveLike(notes.list.items[0]!)
  void tap()
  await flushPromises()
  void tap()
  await flushPromises()
  expect([likes(), shop.count('/notes/api/record/delete')]).toEqual([[1, 3], 0])
  await vi.advanceTimersByTimeAsync(500)
  void tap()
  await flushPromises()
  expect(likes()).toEqual([0, 2])
})

test('a list that was loaded before a like doesn\'t remove the like', async () => {
  const { notes, show, likes } = await openList()
  const waiting = shop.hold(PAGE)
  show()
  await flushPromises()
  shop.answers[ADD] = () => 1
  void notes.giveLike(notes.list.items[0]!)
  await flushPromises()
  waiting[0]!({ list: [note()] })
  await flushPromises()
  expect(likes()).toEqual([1, 3])
  waiting[1]!({ list: [note({ is_dianzan: 1, dianzan_num: 3 })] })
  await flushPromises()
  expect(likes()).toEqual([1, 3])
})

test('guests log in before they like a note; then those from the list return to the list, and those from a note come to the home page', async () => {
  logOut()
  const { notes } = await openList()
  void notes.giveLike(notes.list.items[0]!)
  shop.answers['/notes/api/notes/detail'] = () => note()
  const { used: page } = openPage(useNote, { query: { note_id: '3' } })
  await flushPromises()
  void page.giveLike()
  expect(vi.mocked(openLogin).mock.calls).toEqual([['/pages_tool/store_notes/note_list'], ['/pages/index/index']])
  expect(shop.count(ADD)).toBe(0)
})

test('a note shows whether the member likes it; a note that doesn\'t exist leads to the list', async () => {
  Object.assign(shop.answers, { '/notes/api/notes/detail': ({ note_id }: Record<string, string>) => note_id === '3' ? note() : null, [IS_LIKED]: () => 1 })
  const { used: page } = openPage(useNote, { query: { note_id: '3' } })
  await flushPromises()
  expect(page.like).toMatchObject({ is_dianzan: 1, dianzan_num: 2 })
  for (const query of [{ note_id: '4' }, {}]) {
    openPage(useNote, { query: query as Record<string, string> })
    await vi.advanceTimersByTimeAsync(0)
    await vi.advanceTimersByTimeAsync(0)
  }
  expect(vi.mocked(leaveFor).mock.calls).toEqual([['/pages_tool/store_notes/note_list'], ['/pages_tool/store_notes/note_list']])
})
