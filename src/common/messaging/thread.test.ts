import { expect, test } from 'vitest'
import type { ImMessage } from '@/types/messaging'
import { createThread } from './thread'

const said = (message_id: number, content: string, from_member_id = 1): ImMessage =>
  ({ message_id, content, from_member_id, to_member_id: 3 - from_member_id, content_type: 0, create_time: 0 })
const { message_id: _, ...draft } = said(0, '好')

function begin() {
  const thread = createThread()
  thread.take([said(6, '在吗', 2), said(5, '好')])
  return { ...thread, shown: () => thread.messages.value.map(({ message_id, __failed }) => __failed ? `${message_id}!` : message_id) }
}

test('pages, pushes and what is unsent make one list without repeats', () => {
  const thread = begin()
  thread.add(draft)
  expect(thread.take([said(8, '来了', 2), said(5, '好'), said(4, '你好')])).toBe(true)
  expect(thread.take([said(8, '来了', 2)])).toBe(false)
  expect(thread.shown()).toEqual([4, 5, 6, 8, -1])
})

test('a message that the history shows before its answer comes, or instead of it, is there once', () => {
  const thread = begin()
  const copy = thread.add(draft)
  thread.take([said(9, '好')])
  expect(thread.shown()).toEqual([5, 6, 9])
  thread.settle(copy, said(9, '好'))
  thread.mark(copy, 'lost')
  expect(thread.shown()).toEqual([5, 6, 9])
})

test('an equal message from another phone of the member stands beside the one that is sent here', () => {
  const thread = begin()
  const copy = thread.add(draft)
  thread.take([said(8, '好')])
  thread.settle(copy, said(9, '好'))
  expect(thread.shown()).toEqual([5, 6, 8, 9])
  expect(new Set(thread.messages.value.map(({ key }) => key)).size).toBe(4)
})

test('of two equal messages the lost one stays unsent when only the other has arrived', () => {
  const thread = begin()
  thread.mark(thread.add(draft), 'lost')
  const second = thread.add(draft)
  thread.take([said(9, '好')])
  thread.settle(second, said(9, '好'))
  expect(thread.shown()).toEqual([5, 6, 9, '-1!'])
})

test('a refused message is never taken for an equal one, and what comes later stands below it', () => {
  const thread = begin()
  thread.mark(thread.add(draft), 'unsent')
  thread.take([said(9, '好')])
  thread.add(draft)
  expect(thread.shown()).toEqual([5, 6, '-1!', 9, -2])
})
